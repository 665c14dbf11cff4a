/** Browsers select the font themselves. */
export const fixAndroidDeviceFontFamily = () => {};
