import { expect, test } from 'vitest';
import { hour, minute } from '@/network/clock/spans';
import { lineSpan, spacedPoints } from './priceLine';
import { start } from './productForTests';

test.each([
  // The longest interval that is shorter than a fiftieth of the chart, but at least a minute.
  [50 * hour, '30m'],
  [51 * hour, '1h'],
  [minute, '1m'],
])('a chart of %d ms uses %s candles', (span, interval) => {
  expect(lineSpan(start, start + span)).toEqual({
    interval,
    start: start / 1000,
    end: (start + span) / 1000,
  });
});

test('keeps only chart points with a minimum distance, and the later one of two at the same time', () => {
  const points = [0, 0, 1, 2, 3, 4].map((x, y) => ({ x, y }));
  // The points are 1 apart, which is less than 1.25: every second one is kept.
  expect(spacedPoints(points, 1.25).map(({ x }) => x)).toEqual([0, 2, 4]);
  // Of the two points at 0, only the later one is kept.
  expect(spacedPoints(points, 0.5).map(({ y }) => y)).toEqual([1, 2, 3, 4, 5]);
});
