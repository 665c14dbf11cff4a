/*
 * Checks the rules for amounts and rates on fixed figures, without sending an investment.
 * `limitsOf` gives a product kind the quotas, holding and balance, and gets back one range for
 * investing and one for redeeming. Each table passes one of these ranges to `amountProblem` and
 * compares the message, where `undefined` means that the amount is accepted. The last test covers
 * the yearly rates of the same kinds.
 */
import { expect, test } from 'vitest';
import { earnKinds } from '@/earn/products/earnKinds';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { amountProblem } from './amountProblem';

const savings = { product_id: '201', coin: 'USDT' };

/** Limits with the remaining quotas of the user and of the product. */
const limitsOf = (user: string, product: string, holding = '0', kind = earnKinds.fmFlexible) =>
  kind.limits(
    { ...savings, product_name: '', lock_days: 0, min_amount: '10', max_amount: '500' },
    {
      quota: { product_id: '201', user_quota_available: user, product_quota_available: product },
      holding: { ...savings, amount: holding },
      available: '90',
    },
  );

// At least 10 must be invested, and 90 are available. A smaller quota can't be used.
test.each([
  ['', '0', '0', undefined],
  ['20', '5', '100', 'Limit reached'],
  ['9.99', '100', '80', 'Enter 10 to 80 USDT'],
  ['80.01', '100', '80', 'Enter 10 to 80 USDT'],
  ['10', '100', '80', undefined],
  ['10.123456789', '100', '80', 'Enter at most 8 decimals'],
  ['90', '1000', '800', undefined],
  ['90.01', '1000', '800', "Your available balance isn't enough"],
])('investing %s with a user quota of %s and a product quota of %s: %s', (amount, user, product, problem) => {
  // The smallest of the maximum, the balance and both quotas applies. With quotas of 100 and 80,
  // that is 80, so 80.01 is rejected. With 1000 and 800, it is the balance of 90, and the message
  // then names the balance instead of a range.
  const { invest: limits } = limitsOf(user, product);
  expect(amountProblem({ amount, limits, coin: 'USDT' })).toBe(problem);
});

// A part must be at least 10 and leave at least 10. Of 100, this allows 10 to 90. Of 15, no part
// meets both conditions, so only everything can be redeemed.
test.each([
  ['1', '0', 'You have nothing invested in this product'],
  ['30', '100', undefined],
  ['9', '100', 'Enter 10 to 90 USDT, or all 100'],
  ['101', '100', 'Enter 10 to 90 USDT, or all 100'],
  // At least 10 must stay.
  ['95', '100', 'Enter 10 to 90 USDT, or all 100'],
  ['12', '15', 'You can only redeem all 15 USDT'],
  // Everything can be redeemed, even below the minimum.
  ['4.123456789', '4.123456789', undefined],
])('redeeming %s of %s: %s', (amount, holding, problem) => {
  // Both quotas are 0 here: used-up quotas must not keep anyone from redeeming.
  const { redeem: limits } = limitsOf('0', '0', holding);
  expect(amountProblem({ amount, limits, coin: 'USDT' })).toBe(problem);
});

test.each([
  ['5', '15', undefined],
  ['5.1', '15', 'Enter 0.00000001 to 5 USDT, or all 15'],
  ['5', '10', 'You can only redeem all 10 USDT'],
])(
  'redeeming %s of %s from arbitrage, where only what stays has a minimum: %s',
  (amount, holding, problem) => {
    // Of 15, taking 5 leaves exactly 10, but 5.1 would leave 9.9. Of 10, even the smallest part
    // would leave too little.
    const { redeem: limits } = limitsOf('0', '0', holding, earnKinds.fsArbitrageV2);
    expect(amountProblem({ amount, limits, coin: 'USDT' })).toBe(problem);
  },
);

test('names the smallest amount if there is no minimum, as 0 is rejected, too', () => {
  const limits = { min: new SafeDecimal(0), max: new SafeDecimal(500) };
  expect(amountProblem({ amount: '0', limits, coin: 'USDT', decimals: 2 })).toBe('Enter 0.01 to 500 USDT');
  const fixed = { min: new SafeDecimal(100), max: new SafeDecimal(100) };
  expect(amountProblem({ amount: '50', limits: fixed, coin: 'USDT' })).toBe('Enter exactly 100 USDT');
});

test('converts all rates to fractions, and multiplies them by the coupon', () => {
  // `apr` is a fraction, the other rates are percentages.
  const product = { ...savings, product_name: '', lock_days: 0, apr: '0.05', twenty_four_hour_apr: '12.5' };
  // The bonus is relative: 0.05 × 1.2 = 0.06, and 12.5% × 1.2 = 0.15. Adding it to the rate would
  // give 0.25 and 0.325 instead.
  const coupon = { txid: '1', bonus_rate: '0.2', effective_days: 7, state: 'using' as const };
  expect(earnKinds.staking.yearlyRate(product, coupon)).toEqual(new SafeDecimal('0.06'));
  expect(earnKinds.fmFlexible.yearlyRate(product, coupon)).toEqual(new SafeDecimal('0.15'));
  expect(earnKinds.fsArbitrageV2.yearlyRate(product, coupon)).toEqual(new SafeDecimal('0.15'));
  // For whole products, the server sends 0 if the rate is unknown.
  expect(earnKinds.fsArbitrageV2.yearlyRate({ ...product, twenty_four_hour_apr: '0' })).toBeUndefined();
  // A part of a portfolio has its rate in another field, which is used once the usual one is
  // absent: 8 becomes 0.08.
  const part = { ...product, twenty_four_hour_apr: undefined, public_lending_apr: { one_day_avg_apr: '8' } };
  expect(earnKinds.fsArbitrageV2.yearlyRate(part)).toEqual(new SafeDecimal('0.08'));
});
