import { expect, test } from 'vitest';
import { convertLineData } from './PerformanceLineChart';

const points = [
  { time: 1000, price: 1 },
  { time: 2000, price: Number.NaN },
  { time: 3000, price: 3 },
];

// `at` is the index in `values` of the first price that isn't older than the trade, or else of the last price. Trades from before
// the first price aren't marked.
test.each([
  ['before the first price', 999, undefined],
  ['at the first price', 1000, 0],
  ['between two known prices', 1500, 1],
  ['after the last price', 9000, 1],
])('marks a trade %s at the right position', (_, time, at) => {
  expect(convertLineData(points, time)).toEqual({ values: [1, 3], at });
});

test('draws a horizontal line for a single price', () => {
  expect(convertLineData([{ time: 1000, price: 2 }], 5000)).toEqual({ values: [2, 2], at: 0 });
});
