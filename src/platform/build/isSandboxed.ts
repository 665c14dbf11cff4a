/** Whether this build is made for the sandbox, which plays the outside services that a release needs. */
export const isSandboxed = (): boolean => __DEV__ || process.env.EXPO_PUBLIC_SANDBOX === 'true';
