/** In browsers, calls `begin` when the user types without a focused field. Does nothing on phones, where this can't happen. */
export const onTyping = (_begin: () => void) => () => {};
