/** What a form can't be sent for, as an error that the user is told. It has no code: nobody needs support for it. */
export const invalidForm = (message: string) => ({ message });

/** What is wrong, in the words of the check that stops a request; nothing where it goes through. */
export const problemOf = (build: () => unknown): string | undefined => {
  try {
    build();
    return undefined;
  } catch (error) {
    return typeof error === 'object' && error !== null && 'message' in error ? String(error.message) : '';
  }
};
