/** Phones see to it themselves. */
export const keepPageFocus = (_openPages: () => readonly string[]) => () => {};
