import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  base: string;
  quote: string;
  /** The ticker stands still while false. */
  isActive?: boolean;
  /** At most one change in so many ms. */
  interval?: number;
  onlyOnce?: boolean;
}

/** The latest ticker of a pair, or nothing until one is known. */
export const useTicker = ({ base, quote, isActive, interval, onlyOnce }: Options) => {
  const pair = { base, quote };
  const symbol = getSymbolKey(pair);
  return useLiveTickers({
    key: symbol,
    read: () => getTickerSocket().tickersOf(pair).get(symbol),
    follow: (listener) => getTickerSocket().follow([pair], listener),
    isActive,
    interval,
    onlyOnce,
  });
};
