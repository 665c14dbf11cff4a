/** On phones nobody types before a field is open. */
export const onTyping = (_begin: () => void) => () => {};
