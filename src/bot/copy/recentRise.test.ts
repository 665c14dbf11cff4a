/*
 * Expects `nearestTo` to pick the smallest distance in either direction: 30 after the time wins
 * over 90 before it.
 */
import { expect, test } from 'vitest';
import { nearestTo } from './recentRise';

test.each([
  [[-110, 110], -110],
  [[-60, 120], -60],
  [[-90, 30], 30],
  [[], undefined],
])('of candles at %j, the nearest is the one at %s', (times, nearest) => {
  const candles = times.map((time) => ({ time: 1000 + time, close: 1 }));
  expect(nearestTo(1000, candles)?.time).toBe(nearest === undefined ? undefined : 1000 + nearest);
});
