/** The user would rather confirm without a passkey or biometrics, or with them after all. */
export const withoutPasskeyError = new Error('withoutPasskey');
