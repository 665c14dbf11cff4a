import { getTickerSocket } from './tickerSocket';
import { useLiveTickers } from './useLiveTickers';

interface Options {
  /** The tickers stand still while false. */
  isActive?: boolean;
  /** At most one change in so many ms. */
  interval?: number;
}

/** The tickers of the whole own spot market, by symbol. */
export const useAllTicker = ({ isActive, interval }: Options) =>
  useLiveTickers({
    key: '',
    read: () => getTickerSocket().tickersOf().copy(),
    follow: (listener) => getTickerSocket().followMarket(listener),
    isActive,
    interval,
  });
