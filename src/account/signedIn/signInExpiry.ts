/**
 * Remembers that the sign-in has expired, until the user signs in again. The refresh token shows whether that has happened, as each
 * sign-in has another one.
 */
export const createSignInExpiry = (getRefreshToken: () => string | undefined) => {
  /** Of the last sign-in that has expired; empty if none has. Never reset, as no later sign-in has the same token. */
  let expiredRefreshToken = '';
  let isUserAsked = false;
  return {
    /** The user was already asked to sign in again. Reset by the first access token of the next sign-in. */
    isUserAsked: () => isUserAsked,
    /** Call this before the tokens are deleted. */
    markUserAsked: () => {
      isUserAsked = true;
      expiredRefreshToken = getRefreshToken() ?? expiredRefreshToken;
    },
    /** Call this with each new access token, as it can be the first one of the next sign-in. */
    onAccessToken: () => {
      const refreshToken = getRefreshToken();
      if (refreshToken && refreshToken !== expiredRefreshToken) isUserAsked = false;
    },
    /**
     * The server would reject requests, as the user hasn't signed in again. Unlike `isUserAsked`, false as soon as there is a new
     * refresh token, so that the first access token can be requested.
     */
    isSignInRequired: (): boolean => {
      if (!expiredRefreshToken) return false;
      const refreshToken = getRefreshToken();
      return refreshToken === undefined || refreshToken === expiredRefreshToken;
    },
  };
};
