/** A text that nobody can guess. */
export const randomId = (): string => crypto.randomUUID();
