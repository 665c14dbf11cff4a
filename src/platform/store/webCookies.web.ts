/** Browsers manage the cookies of other sites. */
export const clearWebCookies = () => {};
