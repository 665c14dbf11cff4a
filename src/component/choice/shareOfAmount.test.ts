import { expect, test } from 'vitest';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { shareOfAmount } from './shareOfAmount';

const partsOf = (most: number, decimals: number) => (part: number) =>
  new SafeDecimal(most).times(part).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);

test.each([
  // A selected fraction stays selected after rounding, however few decimals an order has.
  { amount: '0.3', most: 1.399, decimals: 1, share: 0.25 },
  { amount: '50', most: 200, decimals: 2, share: 0.25 },
  { amount: '20', most: 200, decimals: 2, share: 0.1 },
  { amount: '500', most: 200, decimals: 2, share: 1 },
  { amount: '', most: 200, decimals: 2, share: 0 },
  { amount: '5', most: 0, decimals: 2, share: 0 },
])('$amount of $most is the fraction $share', ({ amount, most, decimals, share }) => {
  expect(shareOfAmount(amount, most, partsOf(most, decimals))).toBe(share);
});
