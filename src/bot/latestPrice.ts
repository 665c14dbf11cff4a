import { useMemo, useSyncExternalStore } from 'react';
import { $st } from '@/base/texts/translate';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ConditionDirectionStatus } from './terms';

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

/** For requests that contain the current price. Throws if it is unknown. */
export const requireLatestPrice = (pair: Pair): string => {
  const price = latestPrice(pair);
  if (!price) throw { code: -1, message: $st('grid_error_no_price') };
  return price;
};

/** Direction in which the market must move from `price` to reach a trigger. */
export const triggerDirection = (triggerPrice: string, price: string) =>
  new SafeDecimal(triggerPrice).greaterThan(price)
    ? ConditionDirectionStatus.UP
    : ConditionDirectionStatus.DOWN;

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
