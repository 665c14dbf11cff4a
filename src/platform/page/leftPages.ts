/** Phones have no forward button. */
export const dropLeftPages = (_count?: number) => {};
