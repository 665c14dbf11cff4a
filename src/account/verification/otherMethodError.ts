/** Ends a verification if the user switches from passkey to codes, or back. The caller then starts the other verification. */
export const otherMethodError = new Error('withoutPasskey');
