/** No page can open a browser's settings. What users look for there is the permission to show notices. */
export const openAppSettings = (): void => {
  // Some browsers of phones know no notices.
  globalThis.Notification?.requestPermission().catch(() => undefined);
};
