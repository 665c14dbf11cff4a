import { expect, test } from 'vitest';
import { receivedAmountOf } from './useReleasable';

test.each([
  ['', {}, 10],
  // The leader's share of a copy is unknown.
  ['', { isCopy: true }, Number.NaN],
  ['0.2', { isCopy: true }, 8],
  // The user's part of a locked grid is always 50%.
  ['', { isLocked: true }, 5],
  ['0.5', { isLocked: true }, 5],
])('of 10 with a share of "%s" (%o), the user receives %d', (shareRatio, options, received) => {
  expect(Number(receivedAmountOf({ maxAmount: '10', shareRatio }, options))).toBe(received);
});
