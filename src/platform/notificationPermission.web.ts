/** Whether the browser shows the app's notices. */
export const isNotificationAllowed = async (): Promise<boolean> => Notification.permission === 'granted';
