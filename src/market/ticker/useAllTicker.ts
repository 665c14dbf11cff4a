import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  /** Updates only while true, which is the default. */
  isActive?: boolean;
  /** Minimum time between updates in milliseconds. */
  interval?: number;
}

/** Tickers of all spot pairs and perpetuals of the exchange, by symbol. */
export const useAllTicker = ({ isActive, interval }: Options) =>
  useLiveTickers({
    // Never changes, as this hook always reads the same market.
    key: '',
    // A snapshot, as the socket changes its own map with each push.
    read: () => getTickerSocket().tickersOf().copy(),
    follow: (listener) => getTickerSocket().followAllPairs(listener),
    isActive,
    interval,
  });
