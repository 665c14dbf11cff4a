import { useEffect, useEffectEvent, useState } from 'react';
import { type LiveReading, showLive, type Shown } from './showLive';

interface Options<T extends Shown> extends Pick<LiveReading<T>, 'read' | 'follow'> {
  /** Names what is read: another key starts anew. */
  key: string;
  isActive?: boolean;
  interval?: number;
  onlyOnce?: boolean;
}

/** A batch is collected anew each time, and is the same as long as its tickers are. */
const isSame = (a: Shown, b: Shown) => {
  if (a === b) return true;
  if (!(a instanceof Map && b instanceof Map) || a.size !== b.size) return false;
  for (const [symbol, ticker] of a) if (b.get(symbol) !== ticker) return false;
  return true;
};

/** What a view shows of the tickers: what is known from its first drawing on, later changes at its own pace. */
export const useLiveTickers = <T extends Shown>(options: Options<T>): T => {
  const { key, read, follow, isActive = true, interval = 0, onlyOnce = false } = options;
  const [shown, setShown] = useState(() => ({ key, value: read() }));
  if (shown.key !== key) setShown({ key, value: read() });

  const start = useEffectEvent((current: string, pace: Pick<LiveReading<T>, 'interval' | 'onlyOnce'>) =>
    showLive({ read, follow, ...pace }, (value) =>
      setShown((last) =>
        last.key === current && isSame(last.value, value) ? last : { key: current, value },
      ),
    ),
  );
  useEffect(
    () => (isActive ? start(key, { interval, onlyOnce }) : undefined),
    [isActive, key, interval, onlyOnce],
  );
  return shown.value;
};
