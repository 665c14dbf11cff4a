/** A cryptographically secure random id. */
export const randomId = (): string => crypto.randomUUID();
