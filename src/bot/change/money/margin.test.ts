/*
 * Checks how the answer to a withdrawal preview is read: a negative maximum becomes 0, and a
 * missing one stays undefined.
 */
import { expect, test } from 'vitest';
import { readTransferCheck } from './margin';

test.each([
  ['-5', '0'],
  ['-0.00000001', '0'],
  ['5', '5'],
  [undefined, undefined],
])('reads a maximum withdrawal of %j as %j', (max_amount, maxWithdrawal) =>
  expect(readTransferCheck({ max_amount }).max_amount).toBe(maxWithdrawal),
);

// An explicit `check_result` decides, also as text. Without one, a `reason` means refusal.
test.each([
  // Some servers send only this for a profit withdrawal.
  [{ max_amount: '12' }, true],
  [{ max_amount: '12', reason: 'TOO_MUCH' }, false],
  [{ max_amount: '12', check_result: false }, false],
  [{ max_amount: '12', check_result: 'true' }, true],
])('reads whether the response %j allows a withdrawal: %s', (response, check_result) =>
  expect(readTransferCheck(response)).toMatchObject({ max_amount: '12', check_result }),
);
