/** Creates an error for an invalid form. It has no code, as support isn't needed. */
export const invalidFormError = (message: string) => ({ message });

/** Returns the message of the error that `build` throws, or undefined. */
export const problemOf = (build: () => unknown): string | undefined => {
  try {
    build();
    return undefined;
  } catch (error) {
    return typeof error === 'object' && error !== null && 'message' in error ? String(error.message) : '';
  }
};
