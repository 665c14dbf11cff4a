/** No page can open a browser's settings, and nothing in a browser leads there. */
export const openAppSettings = (): void => {};
