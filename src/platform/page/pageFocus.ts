/** In browsers, restores the keyboard focus when the user returns to a page. Phones do this themselves. */
export const restorePageFocus = (_openPages: () => readonly string[]) => () => {};
