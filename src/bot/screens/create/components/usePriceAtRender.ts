import { latestPrice, useHasPrice } from '@/market/ticker/latestPrice';

/**
 * Price of a pair when the form was last rendered, for estimates; empty until it is known. Later prices don't render the form: use
 * `latestPrice` when the button is pressed.
 */
export const usePriceAtRender = (pair: { base: string; quote: string }): string => {
  const hasPrice = useHasPrice(pair);
  return hasPrice ? (latestPrice(pair) ?? '') : '';
};
