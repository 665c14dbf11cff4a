/** Starts the app anew. */
export const restart = () => globalThis.location.reload();
