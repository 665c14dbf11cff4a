/*
 * Checks the search at its edges: a time equal to a candle's timestamp belongs to that candle.
 */
import { expect, test } from 'vitest';
import { candleAt } from './tradeMarks';

test.each([
  [99, -1],
  [100, 0],
  [109, 0],
  [110, 1],
  [500, 2],
])('finds the candle of a trade at %s: index %s', (time, index) => {
  const candles = [100, 110, 120].map((timestamp) => ({ timestamp }));
  expect(candleAt(candles, time)).toBe(index);
});
