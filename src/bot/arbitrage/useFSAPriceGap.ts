import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { priceGapText } from './priceGap';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;
const noPair = { base: '', quote: '' };

/**
 * Current price difference between the two markets in percent; "--%" while loading. Positive if the perpetual is more expensive.
 * Pass `isOpening: false` for closing an arbitrage, which reverses its trades. `focused` turns the updates on.
 */
export const useFSAPriceGap = (
  spot: Pair = noPair,
  perpetual: Pair = noPair,
  { isOpening = true, focused = true } = {},
): string => {
  const options = { limit: 1, duration: 1000, focused };
  const [first, second] = [
    useOrderBookData({ ...options, base: spot.base, quote: spot.quote }),
    useOrderBookData({ ...options, base: perpetual.base, quote: perpetual.quote }),
  ];
  const bestOf = (book: typeof first) => ({ bid: book?.bids[0]?.price, ask: book?.asks[0]?.price });
  return priceGapText(bestOf(first), bestOf(second), isOpening);
};
