import { useMemo, useSyncExternalStore } from 'react';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

interface Pair {
  base: string;
  quote: string;
}

/**
 * Last received price of a pair, undefined before the first one. Prices only arrive while something subscribes to the pair, such
 * as `useHasPrice`.
 */
export const latestPrice = ({ base, quote }: Pair): string | undefined => {
  const pair = { base, quote };
  const ticker = getTickerSocket().tickersOf(pair).get(getSymbolKey(pair));
  // A stored price can be outdated.
  return ticker?.latest && !ticker.isStored ? new SafeDecimal(ticker.latest).toFixed() : undefined;
};

const usePriceSubscription = ({ base, quote }: Pair) =>
  useMemo(
    () => (listener: () => void) => getTickerSocket().follow([{ base, quote }], listener),
    [base, quote],
  );

/** Derives a value from the latest price. The view is rendered only if the value changes. */
export const useDerivedFromPrice = <Value extends string | boolean | undefined>(
  pair: Pair,
  derive: (price: string | undefined) => Value,
): Value => useSyncExternalStore(usePriceSubscription(pair), () => derive(latestPrice(pair)));

/** Subscribes to a price and returns whether it is known. Doesn't render the view at each change. */
export const useHasPrice = (pair: Pair): boolean => useDerivedFromPrice(pair, (price) => price !== undefined);

/** Latest price, for values that depend on it. Renders the view at each change. */
export const useLatestPrice = (pair: Pair): string | undefined => useDerivedFromPrice(pair, (price) => price);

/** Whether the price is outside a range. False while one of them is loading. */
export const useHasLeftRange = (pair: Pair, range?: { bottom: string; top: string }): boolean =>
  useDerivedFromPrice(pair, (price) => {
    if (!price || !range) return false;
    const currentPrice = new SafeDecimal(price);
    return currentPrice.lessThan(range.bottom) || currentPrice.greaterThan(range.top);
  });
