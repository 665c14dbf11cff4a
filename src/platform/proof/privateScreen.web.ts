/** Browsers can't prevent screenshots. The returned function allows them again on phones, and does nothing here. */
export const preventScreenCapture = () => () => {};
