/*
 * Checks `calculateMarks` with a table of scales, comparing the complete list of marks in order.
 */
import { expect, test } from 'vitest';
import { calculateMarks } from './marks';

// The arguments are the number of parts, the minimum, the maximum and the step.
test.each<[string, Parameters<typeof calculateMarks>, number[]]>([
  ['marks a fraction', [4, 0, 1, 0.01], [0, 0.25, 0.5, 0.75, 1]],
  ['marks a leverage at round values', [5, 1, 100, 1], [1, 20, 40, 60, 80, 100]],
  ['marks a leverage without round values', [5, 1, 11, 1], [1, 3, 5, 7, 9, 11]],
  ['marks each step if there are fewer steps than marks', [5, 1, 3, 1], [1, 2, 3]],
  ['marks each step if there are as many steps as marks', [5, 1, 6, 1], [1, 2, 3, 4, 5, 6]],
  ['has a single mark if there is no choice', [5, 1, 1, 1], [1]],
])('%s', (_, scale, marks) => {
  // With 5 parts, a maximum of 100 leaves no remainder, so the gaps count from 0; 11 leaves 1, so
  // they count from the minimum.
  expect(calculateMarks(...scale)).toEqual(marks);
});
