import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { type ConversionLimits, depthNear } from './conversionLimits';
import { rulesOf, useSwapConfig } from './conversionRules';

interface Pair {
  base: string;
  quote: string;
  /** Latest price, around which the order book is searched. */
  currentPrice: number;
  isFocused?: boolean;
}

/**
 * Current limits of a conversion: the pair's rules, and the depth of the order book. `undefined` while the book is loading;
 * without the rules, only the depth applies.
 */
export const useSwapSymbolLimit = ({
  base,
  quote,
  currentPrice,
  isFocused = true,
}: Pair): ConversionLimits | undefined => {
  const config = useSwapConfig();
  const rules = config && rulesOf(config, base, quote);
  const book = useOrderBookData({
    base,
    quote,
    limit: 150,
    duration: rules?.interval,
    focused: isFocused,
  });
  return book && { ...rules, ...depthNear(book, currentPrice, rules ?? {}) };
};
