import type { Ticker } from './Ticker';
import { schedulerFor } from './updateScheduler';

export type TickerResult = Ticker | ReadonlyMap<string, Ticker> | undefined;

export interface TickerSubscription<T extends TickerResult> {
  read: () => T;
  /** Calls `listener` on each change. Returns a function that unsubscribes. */
  follow: (listener: () => void) => () => void;
  /** Minimum time between updates in milliseconds. 0 updates at most once per frame. */
  interval: number;
  /** Unsubscribes after the first new ticker. A cached one is shown meanwhile, but doesn't count, as it may be outdated. */
  onlyOnce: boolean;
}

const isEmpty = (tickers: TickerResult) => !tickers || ('size' in tickers && tickers.size === 0);

/** Calls `show` with the current tickers, and after changes. Only the first ticker is shown without waiting for the interval. */
export const subscribeToTickers = <T extends TickerResult>(
  subscription: TickerSubscription<T>,
  show: (value: T) => void,
) => {
  const { read, follow, interval, onlyOnce } = subscription;
  let isStopped = false;
  let isWaiting = true;
  const update = () => {
    const value = read();
    isWaiting = isEmpty(value);
    show(value);
  };
  const handleChange = () => {
    if (isStopped) return;
    update();
    if (onlyOnce && !isWaiting) stop();
  };
  const unsubscribe = follow(() => schedulerFor(isWaiting ? 0 : interval).schedule(handleChange));
  const stop = () => {
    if (isStopped) return;
    isStopped = true;
    unsubscribe();
  };
  update();
  return stop;
};
