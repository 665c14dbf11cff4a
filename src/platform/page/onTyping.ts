/** Not needed on phones, where typing requires an open field. */
export const onTyping = (_begin: () => void) => () => {};
