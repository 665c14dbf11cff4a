/** Phones restore the focus of each page themselves. */
export const restorePageFocus = (_openPages: () => readonly string[]) => () => {};
