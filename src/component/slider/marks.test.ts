import { expect, test } from 'vitest';
import { marksOf } from './marks';

test.each<[string, Parameters<typeof marksOf>, number[]]>([
  ['a share', [4, 0, 1, 0.01], [0, 0.25, 0.5, 0.75, 1]],
  ['a leverage', [5, 1, 100, 1], [1, 20, 40, 60, 80, 100]],
  ['a leverage that gives no round marks', [5, 1, 11, 1], [1, 3, 5, 7, 9, 11]],
  ['fewer steps than marks', [5, 1, 3, 1], [1, 2, 3]],
  ['as many steps as marks', [5, 1, 6, 1], [1, 2, 3, 4, 5, 6]],
  ['no choice at all', [5, 1, 1, 1], [1]],
])('%s', (_, scale, marks) => {
  expect(marksOf(...scale)).toEqual(marks);
});
