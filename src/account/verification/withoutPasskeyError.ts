/** Error if the user switches between passkey and codes. */
export const withoutPasskeyError = new Error('withoutPasskey');
