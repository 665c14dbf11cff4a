/** Browsers draw texts in a typeface that they know. */
export const fixAndroidDeviceFontFamily = () => {};
