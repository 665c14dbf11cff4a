import { toEnumValue } from '@/network/answer/fields';

/** Whether an order buys or sells; nothing where its side is named by a word that nobody knows. */
export const isPurchase = (side: unknown): boolean | undefined => {
  const told = toEnumValue(['buy', 'sell'], side);
  return told === 'unknown' ? undefined : told === 'buy';
};
