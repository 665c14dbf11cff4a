/** Phones have no such key: their back button leaves. */
export const onEscape = (_leave: () => void) => () => {};
