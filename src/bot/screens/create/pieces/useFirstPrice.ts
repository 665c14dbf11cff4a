import { latestPrice, useHasPrice } from '@/bot/latestPrice';

/**
 * The first known price of a pair, for what a form shows and asks; empty before. The form isn't drawn again for later ones:
 * read `latestPrice` when the button is pressed.
 */
export const useFirstPrice = (pair: { base: string; quote: string }): string => {
  const hasPrice = useHasPrice(pair);
  return hasPrice ? (latestPrice(pair) ?? '') : '';
};
