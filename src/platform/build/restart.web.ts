/**
 * Loads the whole page again, so state kept in modules is lost.
 */
export const restart = () => globalThis.location.reload();
