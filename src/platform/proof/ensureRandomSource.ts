/** Phones have no source of random numbers that is good enough for secrets until one is lent to them. */
export const ensureRandomSource = async () => {
  if (typeof globalThis.crypto?.getRandomValues === 'function') return;
  const { getRandomValues } = await import('expo-crypto');
  Object.defineProperty(globalThis, 'crypto', { value: { getRandomValues }, configurable: true });
};
