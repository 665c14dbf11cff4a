import { getSymbolKey, type TickerPair } from './symbolKey';
import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  symbols: readonly TickerPair[];
  /** The tickers stand still while false. */
  isActive?: boolean;
  /** At most one change in so many ms. */
  interval?: number;
}

/** The known tickers of some pairs, by symbol and in the order of the pairs. */
export const useTickerBatch = ({ symbols, isActive, interval }: Options) =>
  useLiveTickers({
    key: symbols.map((pair) => `${pair.market ?? ''} ${getSymbolKey(pair)}`).join(),
    read: () => getTickerSocket().collector(symbols)(),
    follow: (listener) => getTickerSocket().follow(symbols, listener),
    isActive,
    interval,
  });
