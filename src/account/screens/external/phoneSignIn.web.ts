/** Browsers have no native sign-in. */
export const phoneSignIn = null;
