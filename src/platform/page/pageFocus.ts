/** Phones remember by themselves what had the focus on each page. */
export const keepPageFocus = (_openPages: () => readonly string[]) => () => {};
