import { useOrderBookData } from '@/market/depth/useOrderBookData';
import { depthNear, rulesOf, type SwapLimits, useSwapConfig } from './swapLimits';

interface Pair {
  base: string;
  quote: string;
  currentPrice: number;
  /** Whether the form is in front. */
  isFocused?: boolean;
}

/** What bounds a conversion of a pair now: its rules, and what waits near its price. Nothing until that is known. */
export const useSwapSymbolLimit = ({
  base,
  quote,
  currentPrice,
  isFocused = true,
}: Pair): SwapLimits | undefined => {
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
