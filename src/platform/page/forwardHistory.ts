/** Disables the browser's forward button for the last `count` pages. Does nothing on phones, which have none. */
export const discardForwardHistory = (_count?: number) => {};
