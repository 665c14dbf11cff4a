import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { Interval } from '@/market/chart/Interval';

const CHANGED = actionName<Interval>('kline_interval_changed');
const storedKey = 'KEY_KLINE_INTERVAL';

const knownIntervals = new Set<unknown>(Object.values(Interval));
const isInterval = (value: unknown): value is Interval => knownIntervals.has(value);

/** Reads the stored interval synchronously, so that the first chart loads its candles only once. */
const restore = (): Interval => {
  let restored = Interval.hour;
  LocalStorage.get(storedKey).subscribe({
    next: (stored) => {
      if (isInterval(stored)) restored = stored;
    },
    // Keeps the default.
    error: () => {},
  });
  return restored;
};

/** Interval of the charts of pairs, on all pages. */
export const klineInterval = defineSlice('klineInterval', restore(), (state, action) =>
  isAction(action, CHANGED) && isInterval(action.data) ? action.data : state,
);
persistSlice(klineInterval, (interval) => LocalStorage.set(storedKey, interval));

export const changeKlineInterval = (interval: Interval) => dispatch(CHANGED, interval);
