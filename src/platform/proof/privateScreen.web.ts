/** Browsers have no such means. */
export const hideScreen = () => () => {};
