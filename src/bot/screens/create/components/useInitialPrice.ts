import { latestPrice, useHasPrice } from '@/market/ticker/latestPrice';

/**
 * The first available price of a pair, for estimates in a form; empty before. It does not update with the market: use
 * `latestPrice` when the button is pressed.
 */
export const useInitialPrice = (pair: { base: string; quote: string }): string => {
  const hasPrice = useHasPrice(pair);
  return hasPrice ? (latestPrice(pair) ?? '') : '';
};
