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

/** The price at which a bot's pair is traded now; nothing while that isn't known. */
export const latestPrice = ({ base, quote }: Pair): string | undefined => {
  const pair = { base, quote };
  const ticker = getTickerSocket().tickersOf(pair).get(getSymbolKey(pair));
  // That of an earlier visit is no price of now.
  return ticker?.latest && !ticker.isStored ? new SafeDecimal(ticker.latest).toFixed() : undefined;
};

/** For requests that the servers judge at a price: without one, nothing is sent. */
export const openPriceOf = (pair: Pair): string => {
  const price = latestPrice(pair);
  if (!price) throw { code: -1, message: $st('grid_error_no_price') };
  return price;
};

/** From where the price gets to a trigger, as things stand. */
export const directionTo = (condition: string, price: string) =>
  new SafeDecimal(condition).greaterThan(price) ? ConditionDirectionStatus.UP : ConditionDirectionStatus.DOWN;

const useFollow = ({ base, quote }: Pair) =>
  useMemo(
    () => (listener: () => void) => getTickerSocket().follow([{ base, quote }], listener),
    [base, quote],
  );

/** What follows from the price as it moves. The view is drawn again only when something else follows. */
export const useAtPrice = <Told extends string | boolean | undefined>(
  pair: Pair,
  tell: (price: string | undefined) => Told,
): Told => useSyncExternalStore(useFollow(pair), () => tell(latestPrice(pair)));

/** Keeps the price coming, and tells when there is one. The view is not drawn again at each new price. */
export const useHasPrice = (pair: Pair): boolean => useAtPrice(pair, (price) => price !== undefined);

/** The price as it moves, for what is judged at it while it is shown: the view is drawn again at each new one. */
export const useLatestPrice = (pair: Pair): string | undefined => useAtPrice(pair, (price) => price);

/** Whether the price is outside of a range; not while either isn't known. */
export const useHasLeft = (pair: Pair, range?: { bottom: string; top: string }): boolean =>
  useAtPrice(pair, (price) => {
    if (!price || !range) return false;
    const now = new SafeDecimal(price);
    return now.lessThan(range.bottom) || now.greaterThan(range.top);
  });
