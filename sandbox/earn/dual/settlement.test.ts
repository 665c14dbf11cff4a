import { expect, test } from 'vitest';
import { formatMoney, money } from '../../exchange/money';
import { settlementOf } from './settlement';

const coins = { base: 'BTC', currency: 'USDT' };

// "DUAL_BASE" pays out the other coin if the market price is above the strike price, "DUAL_CURRENCY" if it is below.
test.each([
  ['DUAL_BASE', '1', '20000', '0.01', '19999', '1.01 BTC'],
  ['DUAL_BASE', '1', '20000', '0.01', '20001', '20200 USDT'],
  ['DUAL_CURRENCY', '100', '50', '0.02', '51', '102 USDT'],
  ['DUAL_CURRENCY', '100', '50', '0.02', '49', '2.04 BTC'],
  // Rounded down to the coin's decimals.
  ['DUAL_CURRENCY', '100', '30', '0.01', '29', '3.36666666 BTC'],
] as const)(
  '%s: %s with a strike price of %s, an interest rate of %s and a market price of %s pays out %s',
  (type, amount, strike, profit, price, expected) => {
    const order = { ...coins, type, strike: money(strike) };
    const payout = settlementOf(order, money(amount), money(profit), money(price));
    expect(`${formatMoney(payout.amount)} ${payout.coin}`).toBe(expected);
  },
);
