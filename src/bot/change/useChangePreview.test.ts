/*
 * Tests how the server's answer about moving money is read: the largest amount and whether the
 * move is allowed.
 */
import { expect, test } from 'vitest';
import { readTransferCheck } from './money/margin';

// A negative maximum becomes "0", while a missing one stays undefined, so unknown isn't mistaken
// for nothing.
test.each([
  ['-5', '0'],
  ['-0.00000001', '0'],
  ['5', '5'],
  [undefined, undefined],
])('of %j, %j can be taken out', (max_amount, most) =>
  expect(readTransferCheck({ max_amount }).max_amount).toBe(most),
);

// Without `check_result`, only a `reason` means refusal.
test.each([
  // All that some servers say of profit that leaves a grid.
  [{ max_amount: '12' }, true],
  [{ max_amount: '12', reason: 'TOO_MUCH' }, false],
  [{ max_amount: '12', check_result: false }, false],
  [{ max_amount: '12', check_result: 'true' }, true],
])('whether money can move after the answer %j: %s', (answer, check_result) =>
  expect(readTransferCheck(answer)).toMatchObject({ max_amount: '12', check_result }),
);
