/** Whether this build uses the sandbox, which replaces external services. */
export const isSandboxed = (): boolean => __DEV__ || process.env.EXPO_PUBLIC_SANDBOX === 'true';
