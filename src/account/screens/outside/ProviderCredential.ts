/** What a provider hands out to prove that the user has signed in there, in the provider's own fields. */
export type ProviderCredential = Record<string, unknown>;
