/** Whether the phone shows the app's notices. */
export const isNotificationAllowed = async (): Promise<boolean> => {
  const { getPermissionsAsync } = await import('expo-notifications');
  const { granted } = await getPermissionsAsync();
  return granted;
};
