/**
 * Remembers that the sign-in has expired, until the user signs in again. A new sign-in first gets a refresh token, which then
 * requests the first access token:
 *
 * - With the new refresh token, the app can send requests again: `areRequestsBlocked` returns false.
 * - With the first access token, the sign-in is complete, and its own expiry can be reported: `isReported` returns false.
 */
export const createSignInExpiry = (getRefreshToken: () => string | undefined) => {
  /** Empty if no sign-in has expired. Never reset, as each sign-in has another token. */
  let expiredRefreshToken = '';
  let isReported = false;
  return {
    /** Whether the user was already informed of the expiry. */
    isReported: () => isReported,
    /** Call this when the user is informed of the expiry, before the tokens are deleted. */
    markReported: () => {
      isReported = true;
      expiredRefreshToken = getRefreshToken() ?? expiredRefreshToken;
    },
    /** Call this with each new access token. */
    onAccessToken: () => {
      const refreshToken = getRefreshToken();
      const hasSignedInAgain = refreshToken && refreshToken !== expiredRefreshToken;
      if (hasSignedInAgain) isReported = false;
    },
    /** Whether the server would reject requests, as the user hasn't signed in again. */
    areRequestsBlocked: (): boolean => {
      if (!expiredRefreshToken) return false;
      const refreshToken = getRefreshToken();
      return refreshToken === undefined || refreshToken === expiredRefreshToken;
    },
  };
};
