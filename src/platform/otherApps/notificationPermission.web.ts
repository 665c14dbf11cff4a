/** Notices go to the user's phones: a browser has nothing to allow. */
export const isNotificationAllowed = async (): Promise<boolean> => true;
