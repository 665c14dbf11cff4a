import { expect, test } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { Interval } from '@/market/chart/Interval';
import { initTrelmKlineInterval } from './chosenInterval';

// Without a stored interval, the default is 15 minutes. One that isn't available is replaced by an hour.
test.each([
  [undefined, Interval.minute_15],
  ['', Interval.hour],
  ['a fortnight', Interval.hour],
  ['4h', Interval.hour_4],
])('restores the stored interval %s as %s', (stored, interval) => {
  const key = 'KEY_TRELM_KLINE_INTERVAL';
  if (stored === undefined) LocalStorage.removeItem(key);
  else LocalStorage.set(key, stored);
  expect(initTrelmKlineInterval()).toBe(interval);
  LocalStorage.removeItem(key);
});
