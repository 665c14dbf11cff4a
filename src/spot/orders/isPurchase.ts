import { toEnumValue } from '@/network/answer/fields';

/** Whether an order buys or sells. `undefined` if the server sends an unknown side. */
export const isPurchase = (side: unknown): boolean | undefined => {
  const knownSide = toEnumValue(['buy', 'sell'], side);
  return knownSide === 'unknown' ? undefined : knownSide === 'buy';
};
