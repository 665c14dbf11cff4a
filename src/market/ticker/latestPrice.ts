import { useMemo, useSyncExternalStore } from 'react';
import type { CoinPair } from '@/market/quotation/PairItem';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

/**
 * Last received price of a pair, undefined before the first one. Prices only arrive while something subscribes to the pair, such
 * as `useHasPrice`.
 */
export const latestPrice = ({ base, quote }: CoinPair): string | undefined => {
  const pair = { base, quote };
  const ticker = getTickerSocket().tickersOf(pair).get(getSymbolKey(pair));
  // A stored price can be outdated.
  return ticker?.latest && !ticker.isStored ? new SafeDecimal(ticker.latest).toFixed() : undefined;
};

const usePriceSubscription = ({ base, quote }: CoinPair) =>
  useMemo(
    () => (listener: () => void) => getTickerSocket().follow([{ base, quote }], listener),
    [base, quote],
  );

/** Derives a value from the latest price. The view is rendered only if the value changes. */
export const useDerivedFromPrice = <Value extends string | boolean | undefined>(
  pair: CoinPair,
  derive: (price: string | undefined) => Value,
): Value => useSyncExternalStore(usePriceSubscription(pair), () => derive(latestPrice(pair)));

/** Subscribes to a price and returns whether it is known. Doesn't render the view at each change. */
export const useHasPrice = (pair: CoinPair): boolean =>
  useDerivedFromPrice(pair, (price) => price !== undefined);

/** Latest price, for values that depend on it. Renders the view at each change. */
export const useLatestPrice = (pair: CoinPair): string | undefined =>
  useDerivedFromPrice(pair, (price) => price);

/** Whether the price is outside a range. False while one of them is loading. */
export const useHasLeftRange = (pair: CoinPair, range?: { bottom: string; top: string }): boolean =>
  useDerivedFromPrice(pair, (price) => {
    if (!price || !range) return false;
    const currentPrice = new SafeDecimal(price);
    return currentPrice.lessThan(range.bottom) || currentPrice.greaterThan(range.top);
  });
