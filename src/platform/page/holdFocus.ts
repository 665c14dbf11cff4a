/** Phones keep the focus of screen readers inside a view that calls itself modal. */
export const holdFocus = (_view: unknown) => () => {};
