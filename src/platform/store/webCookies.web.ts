/** Does nothing, as browsers don't let the app delete the cookies of other sites. */
export const clearWebCookies = () => {};
