/*
 * Checks with round numbers how a missing yield factor, the interest in the invested coin and the
 * result of an early redemption are derived from an order's fields.
 */
import { expect, test } from 'vitest';
import { useManualRedeemProfit } from '@/earn/spare/dual';
import { baseOrder, currencyOrder } from './orderForTests';
import { parseDualOrder } from './orderRatio';
import { getRoundArbitrageInterest as interestOf } from './roundProfit';

test('calculates the factor of the yield that records of orders lack', () => {
  // Products have both factors: `base_profit` × `profit_cos_ratio` = yield. Orders only have the first one, and the yield.
  const order = { ...currencyOrder, base_profit: '0.001', currency_settle_ratio: '0.002' };
  // The yield divided by the first factor: 0.002 / 0.001 = 2.
  expect(parseDualOrder(order).profit_cos_ratio).toBe('2');
  // Zero can't be a divisor, so the expected factor is '0' and not an infinite or invalid number.
  expect(parseDualOrder({ ...order, base_profit: '0' }).profit_cos_ratio).toBe('0');
});

test('calculates the interest of an investment in the invested coin', () => {
  const hundredUsdt = { ...currencyOrder, currency_filled: '100', currency_settle_ratio: '0.01' };
  expect(interestOf(hundredUsdt)).toEqual({ value: '1', display: '1', unit: 'USDT' });
  // The filled amount is set in `dual_filled` here, not in `currency_filled`: 2 × 0.01 = 0.02.
  const twoBitcoins = { ...baseOrder, dual_filled: '2', base_settle_ratio: '0.01' };
  expect(interestOf(twoBitcoins)).toEqual({ value: '0.02', display: '0.02', unit: 'BTC' });
});

// Both percentages describe the same profit: 100.5 − 100 = 0.5 is 50% of an interest of 1, and
// 0.5% of the 100 invested. A payout of 99 loses 1, as much as the whole interest.
test.each([
  ['100.5', true, '0.5', '50.00%', '0.50%'],
  ['99', false, '-1', '-100.00%', '-1.00%'],
])(
  'early redemption of an investment that pays back %s of 100',
  (payout, isGain, profit, ofInterest, ofPrincipal) => {
    const redemption = {
      dual_type: 'DUAL_CURRENCY',
      currency_amount: '100',
      redeem_currency_amount: payout,
    } as const;
    // A plain function, despite its name. `true` enables the calculation.
    expect(useManualRedeemProfit({ ...currencyOrder, redemption }, true)).toEqual({
      showRedeemProfit: isGain,
      redeemProfit: profit,
      redeemProfitRatio: ofInterest,
      redeemProfitRate: ofPrincipal,
    });
  },
);
