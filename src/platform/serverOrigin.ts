/** Where the exchange's servers are: a setting of the build on phones. */
export const serverOrigin = (): string | undefined => process.env.EXPO_PUBLIC_SERVER_ORIGIN || undefined;
