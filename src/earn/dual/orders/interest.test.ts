import { expect, test } from 'vitest';
import { useManualRedeemProfit } from '@/earn/spare/dual';
import { baseOrder, currencyOrder } from './orderForTests';
import { parseDualOrder } from './orderRatio';
import { getRoundArbitrageInterest } from './roundProfit';

test('calculates the interest of an investment in the invested coin', () => {
  // The ratio is the yield of the term divided by `base_profit`: 0.002 / 0.001.
  expect(parseDualOrder({ ...currencyOrder, currency_settle_ratio: '0.002' }).profit_cos_ratio).toBe('2');
  expect(parseDualOrder({ ...currencyOrder, base_profit: '0' }).profit_cos_ratio).toBe('0');
  expect(getRoundArbitrageInterest(currencyOrder)).toEqual({ value: '1', display: '1', unit: 'USDT' });
  expect(getRoundArbitrageInterest(baseOrder)).toEqual({ value: '0.02', display: '0.02', unit: 'BTC' });
});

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
