/** `onLine` is only reliable if it is false. */
export const isOffline = async (): Promise<boolean> =>
  'navigator' in globalThis && navigator.onLine === false;
