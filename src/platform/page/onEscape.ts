/** In browsers, calls `leave` when the user presses Escape. Does nothing on phones, which have a back button instead. */
export const onEscape = (_leave: () => void) => () => {};
