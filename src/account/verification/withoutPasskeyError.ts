/** The user wants to confirm in another way than with a passkey or biometrics. */
export const withoutPasskeyError = new Error('withoutPasskey');
