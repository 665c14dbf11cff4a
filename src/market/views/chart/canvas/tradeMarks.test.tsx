import { expect, test } from 'vitest';
import { candleAt } from './tradeMarks';

test.each([
  [99, -1],
  [100, 0],
  [109, 0],
  [110, 1],
  [500, 2],
])('a trade at %s belongs to candle %s', (time, index) => {
  const candles = [100, 110, 120].map((timestamp) => ({ timestamp }));
  expect(candleAt(candles, time)).toBe(index);
});
