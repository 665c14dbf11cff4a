import { expect, test } from 'vitest';
import { rangeScale } from './rangeScale';

const grid = { bottom: 90, top: 110, count: 5 };
const points = [
  { time: 0, price: 95 },
  { time: 10, price: 105 },
];
/** Horizontal positions in pixels: start and end of the price line, and the left and right edges of each grid. */
const measureDrawing = (grids: (typeof grid)[]) => {
  const size = { width: 300, height: 100, edge: 10 };
  const { xOf, gridPositions } = rangeScale({ grids, limits: [90, 110], points, ...size });
  return { begin: xOf(0), end: xOf(10), places: gridPositions.map(({ x, width }) => [x, x + width]) };
};

test('a single grid has the whole width, and several grids are drawn to the right of the price line', () => {
  // The line ends 10 pixels (`edge`) before the right side of the drawing.
  expect(measureDrawing([grid])).toEqual({ begin: 0, end: 290, places: [[0, 300]] });
  const { begin, end, places } = measureDrawing([grid, grid]);
  const [[left = 0, middle] = [], [next, right] = []] = places;
  expect([begin, right]).toEqual([0, 300]);
  expect(end).toBeGreaterThan(150);
  expect(left).toBeGreaterThan(end);
  expect(next).toBeGreaterThan(middle ?? Infinity);
});
