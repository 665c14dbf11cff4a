import { expect, test } from 'vitest';
import { receivedAmountOf } from './receivedAmountOf';

test.each([
  ['', {}, 10],
  // The leader's share of a copy is unknown.
  ['', { isCopy: true }, Number.NaN],
  ['0.2', { isCopy: true }, 8],
  // Locked grids ignore the share: the user gets half, charity and the platform the rest.
  ['', { isLocked: true }, 5],
  ['0.5', { isLocked: true }, 5],
])(
  'of a profit of 10 with a leader share of "%s" (%o), the user receives %d',
  (shareRatio, options, received) => {
    expect(Number(receivedAmountOf({ maxAmount: '10', shareRatio }, options))).toBe(received);
  },
);
