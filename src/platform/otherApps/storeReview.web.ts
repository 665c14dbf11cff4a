/** Browsers have no store. */
export const askForRating = () => {};
