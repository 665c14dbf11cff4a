/*
 * Checks the levels for fractions, losses, whole numbers and an empty range.
 */
import { expect, test } from 'vitest';
import { roundAxisLevels } from './roundAxisLevels';

// From -3 to 14, a quarter is 4.25, so the step is 5.
test.each([
  [0, 0.37, [0.4, 0.3, 0.2, 0.1, 0]],
  [-3, 14, [15, 10, 5, 0, -5]],
  [0, 8, [8, 6, 4, 2, 0]],
  [0, 0, [0]],
])('an axis from %d to %d has round steps', (lowest, highest, levels) => {
  expect(roundAxisLevels(lowest, highest)).toEqual(levels);
});
