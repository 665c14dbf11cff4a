/** Whether the app may show notifications. */
export const isNotificationAllowed = async (): Promise<boolean> => {
  const { getPermissionsAsync } = await import('expo-notifications');
  const { granted } = await getPermissionsAsync();
  return granted;
};
