/** The sign-in result of an external provider, with the provider's own fields. */
export type ProviderCredential = Record<string, unknown>;
