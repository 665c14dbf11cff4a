import { expect, test } from 'vitest';
import { maxPerWithdrawalOf } from './quotas';

test.each([
  [{ once: '2000', daily: '5000' }, '2000'],
  // No limit for a single withdrawal.
  [{ once: '0', daily: '5000' }, '5000'],
  [{ daily: '5000' }, '5000'],
  // A level that permits no withdrawals.
  [{ once: '0', daily: '0' }, '0'],
])('with the limits %j, a single withdrawal can have %s dollars', (limits, expected) => {
  expect(maxPerWithdrawalOf(limits)).toBe(expected);
});
