/** Browsers would let the widget's script read our own pages. */
export const CaptchaWidget = undefined;
