/** Everybody's code tells who they are. */
export const codeOf = (userId: string) => `V${userId}`;

export const userOfCode = (code: unknown): string | undefined => /^V(\w+)$/.exec(String(code))?.[1];
