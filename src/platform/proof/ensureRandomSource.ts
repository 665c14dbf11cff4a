/** Polyfills the secure random source that the phones' engine lacks. */
export const ensureRandomSource = async () => {
  if (typeof globalThis.crypto?.getRandomValues === 'function') return;
  const { getRandomValues } = await import('expo-crypto');
  Object.defineProperty(globalThis, 'crypto', { value: { getRandomValues }, configurable: true });
};
