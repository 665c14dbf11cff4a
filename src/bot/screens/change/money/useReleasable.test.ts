import { expect, test } from 'vitest';
import { arrivingOf } from './useReleasable';

test.each([
  ['', false, '10'],
  ['0.2', false, '8'],
  ['', true, '5'],
  ['0.5', true, '5'],
])('of 10 with a share of "%s" (locked: %s), %s arrive', (shareRatio, locked_order, arriving) => {
  expect(Number(arrivingOf({ maxAmount: '10', shareRatio }, { locked_order }))).toBe(Number(arriving));
});
