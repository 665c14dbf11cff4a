import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  base: string;
  quote: string;
  /** Updates only while true, which is the default. */
  isActive?: boolean;
  /** Minimum time between updates in milliseconds. */
  interval?: number;
  /** Stops after the first new ticker. */
  onlyOnce?: boolean;
}

/** Latest ticker of a pair. Undefined until it is loaded. */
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
