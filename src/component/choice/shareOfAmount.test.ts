import { expect, test } from 'vitest';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { shareOfAmount } from './shareOfAmount';

/** The amount that a form sets for a fraction of its maximum. */
const amountsOf = (max: number, decimals: number) => (fraction: number) =>
  new SafeDecimal(max).times(fraction).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);

test.each([
  // 0.3 is a quarter of 1.399, rounded down to one decimal. The quarter stays selected.
  { amount: '0.3', max: 1.399, decimals: 1, share: 0.25 },
  { amount: '50', max: 200, decimals: 2, share: 0.25 },
  { amount: '20', max: 200, decimals: 2, share: 0.1 },
  { amount: '500', max: 200, decimals: 2, share: 1 },
  { amount: '', max: 200, decimals: 2, share: 0 },
  { amount: '5', max: 0, decimals: 2, share: 0 },
])('$amount of $max is the fraction $share', ({ amount, max, decimals, share }) => {
  expect(shareOfAmount(amount, max, amountsOf(max, decimals))).toBe(share);
});
