/** A browser that says it has a network may still reach nothing; one that says it has none is right. */
export const isOffline = async (): Promise<boolean> =>
  'navigator' in globalThis && navigator.onLine === false;
