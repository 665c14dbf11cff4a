import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { Interval } from '@/market/chart/Interval';

const CHANGED = actionName<Interval>('type_setting_trelm_kline_interval_changed');
const storedKey = 'KEY_TRELM_KLINE_INTERVAL';

/** Available intervals of token charts. */
export const tokenIntervals: readonly Interval[] = [
  Interval.minute_5,
  Interval.minute_15,
  Interval.hour,
  Interval.hour_4,
  Interval.day,
  Interval.day_7,
];

/** Reads the stored interval. This file is loaded with the first chart, so that other pages don't wait for it. */
export const initTrelmKlineInterval = (): Interval => {
  // Default, unless an interval is stored. One that is no longer available is replaced by an hour.
  let initialInterval = Interval.minute_15;
  // Emits at once, before the function returns.
  LocalStorage.get(storedKey, initialInterval).subscribe({
    next: (storedInterval) => {
      initialInterval = tokenIntervals.find((interval) => interval === storedInterval) ?? Interval.hour;
    },
    error: () => {},
  });
  return initialInterval;
};

/** Interval of token charts in the on-chain wallet, which names call `trelm`. Charts of the exchange have their own. */
export const trelmKlineInterval = defineSlice(
  'trelmKlineInterval',
  initTrelmKlineInterval(),
  (state, action) => (isAction(action, CHANGED) ? action.data : state),
);
persistSlice(trelmKlineInterval, (interval) => LocalStorage.set(storedKey, interval));

export const changeTrelmKlineInterval = (interval: Interval) => dispatch(CHANGED, interval);
