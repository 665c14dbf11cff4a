import { expect, test } from 'vitest';
import { lockedShares } from './lockedShares';

test.each([
  // 50% for the user, 30% for charity, and 20% for the platform.
  ['10', ['5', '3', '2']],
  ['0.00000001', ['0.000000005', '0.000000003', '0.000000002']],
  ['', ['', '', '']],
])('splits the profit %j of a locked grid', (profit, shares) => {
  expect(lockedShares(profit).map(({ share }) => share)).toEqual(shares);
});
