import { useEffect, useEffectEvent, useState } from 'react';
import { type LiveReading, showLive, type Shown } from './showLive';

interface Options<T extends Shown> extends Pick<LiveReading<T>, 'read' | 'follow'> {
  /** Identifies the tickers that are read. Change it to read others. */
  key: string;
  isActive?: boolean;
  interval?: number;
  onlyOnce?: boolean;
}

/** Compares batches by their tickers, as each read creates a new map. */
const isSameResult = (a: Shown, b: Shown) => {
  if (a === b) return true;
  if (!(a instanceof Map && b instanceof Map) || a.size !== b.size) return false;
  for (const [symbol, ticker] of a) if (b.get(symbol) !== ticker) return false;
  return true;
};

/** Live tickers for a view. Starts with the cached ones, and updates at the given interval. */
export const useLiveTickers = <T extends Shown>(options: Options<T>): T => {
  const { key, read, follow, isActive = true, interval = 0, onlyOnce = false } = options;
  const [shown, setShown] = useState(() => ({ key, value: read() }));
  if (shown.key !== key) setShown({ key, value: read() });

  const start = useEffectEvent((current: string, timing: Pick<LiveReading<T>, 'interval' | 'onlyOnce'>) =>
    showLive({ read, follow, ...timing }, (value) =>
      setShown((last) =>
        last.key === current && isSameResult(last.value, value) ? last : { key: current, value },
      ),
    ),
  );
  useEffect(
    () => (isActive ? start(key, { interval, onlyOnce }) : undefined),
    [isActive, key, interval, onlyOnce],
  );
  return shown.value;
};
