import { getSymbolKey, type TickerPair } from './symbolKey';
import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  symbols: readonly TickerPair[];
  /** Updates only while true, which is the default. */
  isActive?: boolean;
  /** Minimum time between updates in milliseconds. 0, the default, updates at most once per frame. */
  interval?: number;
}

/** Map of live tickers by symbol, in the order of the pairs. Pairs without a known ticker are left out. */
export const useTickerBatch = ({ symbols, isActive, interval }: Options) =>
  useLiveTickers({
    key: symbols.map((pair) => `${pair.market ?? ''} ${getSymbolKey(pair)}`).join(),
    read: () => getTickerSocket().collector(symbols)(),
    follow: (listener) => getTickerSocket().follow(symbols, listener),
    isActive,
    interval,
  });
