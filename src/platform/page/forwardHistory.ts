/** Phones have no forward button. */
export const discardForwardHistory = (_count?: number) => {};
