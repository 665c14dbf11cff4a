import { paceOf } from './pace';
import type { Ticker } from './Ticker';

export type Shown = Ticker | ReadonlyMap<string, Ticker> | undefined;

export interface LiveReading<T extends Shown> {
  read: () => T;
  /** Calls `listener` on each change. Returns a function that unsubscribes. */
  follow: (listener: () => void) => () => void;
  /** Minimum time between updates in milliseconds. 0 updates at most once per frame. */
  interval: number;
  /** Unsubscribes after the first new ticker. A cached one is shown meanwhile, but doesn't count, as it may be outdated. */
  onlyOnce: boolean;
}

const isEmpty = (shown: Shown) => !shown || ('size' in shown && shown.size === 0);

/** Calls `show` with the current tickers, and after changes. Only the first ticker is shown without waiting for the interval. */
export const showLive = <T extends Shown>(reading: LiveReading<T>, show: (value: T) => void) => {
  const { read, follow, interval, onlyOnce } = reading;
  let isStopped = false;
  let isWaiting = true;
  const update = () => {
    const value = read();
    isWaiting = isEmpty(value);
    show(value);
  };
  const change = () => {
    if (isStopped) return;
    update();
    if (onlyOnce && !isWaiting) stop();
  };
  const unsubscribe = follow(() => paceOf(isWaiting ? 0 : interval).ask(change));
  const stop = () => {
    if (isStopped) return;
    isStopped = true;
    unsubscribe();
  };
  update();
  return stop;
};
