/** Native sign-in with external providers, such as Apple, doesn't exist in browsers. */
export const phoneSignIn = null;
