/** Ends a verification if the user switches from passkey to codes, or back. The caller then starts the other verification. */
export const withoutPasskeyError = new Error('withoutPasskey');
