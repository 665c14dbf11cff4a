import { useMemo, useSyncExternalStore } from 'react';
import { $st } from '@/base/texts/translate';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { ConditionDirectionStatus } from '@/trade_api/botTerms';

interface Pair {
  base: string;
  quote: string;
}

/** The price at which a bot's pair is traded now; nothing while that isn't known. */
export const latestPrice = ({ base, quote }: Pair): string | undefined => {
  const pair = { base, quote };
  const latest = getTickerSocket().tickersOf(pair).get(getSymbolKey(pair))?.latest;
  return latest ? new SafeDecimal(latest).toFixed() : undefined;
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

/** Keeps the price coming, and tells when there is one. The view is not drawn again at each new price. */
export const useHasPrice = ({ base, quote }: Pair): boolean => {
  const follow = useMemo(
    () => (listener: () => void) => getTickerSocket().follow([{ base, quote }], listener),
    [base, quote],
  );
  return useSyncExternalStore(follow, () => latestPrice({ base, quote }) !== undefined);
};
