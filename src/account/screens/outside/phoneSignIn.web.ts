/** Browsers have no sign-in facility for other providers. */
export const phoneSignIn = null;
