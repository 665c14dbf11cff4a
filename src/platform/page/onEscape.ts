/** Phones have a back button instead of Escape. */
export const onEscape = (_leave: () => void) => () => {};
