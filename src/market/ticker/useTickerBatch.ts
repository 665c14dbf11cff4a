import { getSymbolKey, type TickerPair } from './symbolKey';
import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  symbols: readonly TickerPair[];
  /** Updates only while true. */
  isActive?: boolean;
  /** Minimum time between updates in milliseconds. */
  interval?: number;
}

/** Known tickers of some pairs by symbol, in the order of the pairs. */
export const useTickerBatch = ({ symbols, isActive, interval }: Options) =>
  useLiveTickers({
    key: symbols.map((pair) => `${pair.market ?? ''} ${getSymbolKey(pair)}`).join(),
    read: () => getTickerSocket().collector(symbols)(),
    follow: (listener) => getTickerSocket().follow(symbols, listener),
    isActive,
    interval,
  });
