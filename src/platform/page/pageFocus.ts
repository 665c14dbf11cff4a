/** Phones restore the focus of each page themselves. */
export const keepPageFocus = (_openPages: () => readonly string[]) => () => {};
