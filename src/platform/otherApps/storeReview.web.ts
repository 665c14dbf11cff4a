/** Browsers have no app store. */
export const askForRating = () => {};
