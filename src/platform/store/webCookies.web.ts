/** Cookies of other sites are the browser's own. */
export const clearWebCookies = () => {};
