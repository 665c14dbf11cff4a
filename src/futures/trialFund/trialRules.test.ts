/*
 * Tables of cases for the rules on redeeming coupons: the own balance needed, the identity level,
 * and which rates count as equal.
 */
import { expect, test } from 'vitest';
import { calculateRequiredAmount, checkKycLevel, isSameDiscountRate } from './trialRules';

// At 0.1, the total must be 10 ÷ 0.1 = 100, of which 90 is the user's own. A missing rate or 0
// requires nothing.
test.each([
  ['0.1', '90'],
  // 10 ÷ 0.3 is 33.3 in total, 23.3 without the reward, rounded up.
  ['0.3', '24'],
  ['1', '0'],
  [undefined, '0'],
  ['0', '0'],
])('a reward of 10 with a maximum share of %s needs an own balance of %s', (discount_rate, needed) => {
  expect(calculateRequiredAmount({ discount_rate, reward_usdt: '10' })).toBe(needed);
});

// Without user data, only level 0 is met.
test.each([
  [0, undefined, true],
  [1, undefined, false],
  [1, { kycLevel: 1 }, true],
  [2, { kycLevel: 1 }, false],
  // Users of level 99 meet every requirement.
  [2, { kycLevel: 0, userLevel: 99 }, true],
])('level %s is satisfied by %o: %s', (required, user, isMet) => {
  expect(checkKycLevel(required, user)).toBe(isMet);
});

test.each([
  ['0.1', '0.10', true],
  ['0.1', '0.11', false],
  // A missing rate is 1.
  [undefined, '1', true],
  [undefined, undefined, true],
  [undefined, '0.1', false],
])('the rates %s and %s are the same: %s', (a, b, isSame) => {
  expect(isSameDiscountRate(a, b)).toBe(isSame);
});
