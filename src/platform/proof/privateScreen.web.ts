/** Browsers can't hide the screen. */
export const preventScreenCapture = () => () => {};
