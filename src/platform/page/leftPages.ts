/** Phones have no way forward to a page that was left. */
export const dropLeftPages = (_count?: number) => {};
