import { paceOf } from './pace';
import type { Ticker } from './Ticker';

export type Shown = Ticker | ReadonlyMap<string, Ticker> | undefined;

export interface LiveReading<T extends Shown> {
  read: () => T;
  /** Calls back at each change of what is read; gives the way to stop. */
  follow: (listener: () => void) => () => void;
  /** At most one change in so many ms; at most one a frame when 0. */
  interval: number;
  /** Stops after the first ticker that arrives. One that is known already is shown meanwhile: it may be old. */
  onlyOnce: boolean;
}

const isEmpty = (shown: Shown) => !shown || ('size' in shown && shown.size === 0);

/** Hands a view what it reads of the tickers, now and after changes. Only the first ticker doesn't wait for the interval. */
export const showLive = <T extends Shown>(reading: LiveReading<T>, show: (value: T) => void) => {
  const { read, follow, interval, onlyOnce } = reading;
  let isOver = false;
  let isWaiting = true;
  const update = () => {
    const value = read();
    isWaiting = isEmpty(value);
    show(value);
  };
  const change = () => {
    if (isOver) return;
    update();
    if (onlyOnce && !isWaiting) stop();
  };
  const leave = follow(() => paceOf(isWaiting ? 0 : interval).ask(change));
  const stop = () => {
    if (isOver) return;
    isOver = true;
    leave();
  };
  update();
  return stop;
};
