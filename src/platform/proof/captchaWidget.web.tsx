/** Not available in browsers, where the widget's script could read the app's pages. */
export const CaptchaWidget = undefined;
