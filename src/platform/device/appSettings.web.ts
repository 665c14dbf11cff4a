/** Web pages can't open browser settings. */
export const openAppSettings = (): void => {};
