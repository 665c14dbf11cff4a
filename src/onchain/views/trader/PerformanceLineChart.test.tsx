import { expect, test } from 'vitest';
import { convertLineData } from './PerformanceLineChart';

const points = [
  { time: 1000, price: 1 },
  { time: 2000, price: Number.NaN },
  { time: 3000, price: 3 },
];

test.each([
  ['before the line begins', 999, undefined],
  ['at its first price', 1000, 0],
  ['between two prices that are known', 1500, 1],
  ['after the last one', 9000, 1],
])('a trade %s is marked where its price stood', (_, time, at) => {
  expect(convertLineData(points, time)).toEqual({ values: [1, 3], at });
});

test('a token with a single price has a level line', () => {
  expect(convertLineData([{ time: 1000, price: 2 }], 5000)).toEqual({ values: [2, 2], at: 0 });
});
