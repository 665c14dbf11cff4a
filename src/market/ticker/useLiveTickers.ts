import { useEffect, useEffectEvent, useState } from 'react';
import { subscribeToTickers, type TickerResult, type TickerSubscription } from './subscribeToTickers';

/** `read` returns the current tickers, and `follow` subscribes to their changes. */
interface Options<T extends TickerResult> extends Pick<TickerSubscription<T>, 'read' | 'follow'> {
  /** Identifies the tickers that are read. Change it to read others. */
  key: string;
  isActive?: boolean;
  /** Minimum milliseconds between updates. 0 updates at most once per frame. */
  interval?: number;
  /** Stops after the first new ticker. */
  onlyOnce?: boolean;
}

/** Compares batches by their tickers, as each read creates a new map. */
const isSameResult = (a: TickerResult, b: TickerResult) => {
  if (a === b) return true;
  if (!(a instanceof Map && b instanceof Map) || a.size !== b.size) return false;
  for (const [symbol, ticker] of a) if (b.get(symbol) !== ticker) return false;
  return true;
};

/** Live tickers for a view. Starts with the cached ones, and updates at the given interval. */
export const useLiveTickers = <T extends TickerResult>(options: Options<T>): T => {
  const { key, read, follow, isActive = true, interval = 0, onlyOnce = false } = options;
  const [displayed, setDisplayed] = useState(() => ({ key, value: read() }));
  if (displayed.key !== key) setDisplayed({ key, value: read() });

  const start = useEffectEvent(
    (subscribedKey: string, timing: Pick<TickerSubscription<T>, 'interval' | 'onlyOnce'>) => {
      // After a change of `key`, the old subscription can still emit until the effect below ends it. Its value is stored with the
      // old key, so that the next render replaces it.
      const show = (value: T) =>
        setDisplayed((last) => {
          const isUnchanged = last.key === subscribedKey && isSameResult(last.value, value);
          return isUnchanged ? last : { key: subscribedKey, value };
        });
      return subscribeToTickers({ read, follow, ...timing }, show);
    },
  );
  useEffect(
    () => (isActive ? start(key, { interval, onlyOnce }) : undefined),
    [isActive, key, interval, onlyOnce],
  );
  return displayed.value;
};
