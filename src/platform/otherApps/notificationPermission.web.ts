/** Notifications are only sent to phones, so browsers need no permission. */
export const isNotificationAllowed = async (): Promise<boolean> => true;
