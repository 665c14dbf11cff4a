/** Only needed in browsers: on phones, modal views keep the focus. Returns a function that would release it. */
export const trapFocus = (_view: unknown) => () => {};
