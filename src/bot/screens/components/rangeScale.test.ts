import { expect, test } from 'vitest';
import { rangeScale } from './rangeScale';

const grid = { bottom: 90, top: 110, count: 5 };
const points = [
  { time: 0, price: 95 },
  { time: 10, price: 105 },
];
const measureDrawing = (grids: (typeof grid)[]) => {
  const size = { width: 300, height: 100, edge: 10 };
  const { xOf, places } = rangeScale({ grids, ends: [90, 110], points, ...size });
  return { begin: xOf(0), end: xOf(10), places: places.map(({ x, width }) => [x, x + width]) };
};

test('draws a single grid below the price line, and several grids next to it', () => {
  // The line leaves a margin of 10 pixels at its end.
  expect(measureDrawing([grid])).toEqual({ begin: 0, end: 290, places: [[0, 300]] });
  const { begin, end, places } = measureDrawing([grid, grid]);
  const [[left = 0, middle] = [], [next, right] = []] = places;
  expect([begin, right]).toEqual([0, 300]);
  expect(end).toBeGreaterThan(150);
  expect(left).toBeGreaterThan(end);
  expect(next).toBeGreaterThan(middle ?? Infinity);
});
