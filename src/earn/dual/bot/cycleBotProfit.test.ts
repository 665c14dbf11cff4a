import { beforeEach, expect, test, vi } from 'vitest';
import { baseOrder, currencyOrder } from '@/earn/dual/orders/orderForTests';
import { start } from '@/earn/dual/products/productForTests';
import { day } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import {
  getBCApyValue as yearlyReturnOf,
  getBCArbitrageInterest as profitOfRounds,
  getBCOrderProfit as totalProfitOf,
} from './cycleBotProfit';
import { getOrderCalculatingIndex as valuationPriceOf } from './valuationPrice';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/** Terms of the current round: it lasts ten days, and earns 1%. */
const terms = {
  strike: '100',
  expire_time: start + 10 * day,
  base_settle_ratio: '0.01',
  currency_settle_ratio: '0.01',
};

/** Has bought and sold in cycles for 26.5 days. The current round invests 1000 USDT to buy 10 BTC. */
const bot: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  currency_precision: 2,
  strategy_state: 'running',
  origin_invest_amount: '1000',
  hold_base_amount: '0',
  hold_currency_amount: '1000',
  auto_static: { investment: '1000', income: '12', rota: '0.012', apr: '0.12' },
  create_time: start - 26.5 * day,
  current_invest: { ...currencyOrder, ...terms, dual_filled: '10', currency_filled: '1000' },
  round: 2,
};
/** The same bot after it has bought 10 BTC. */
const holding = {
  ...bot,
  hold_base_amount: '10',
  hold_currency_amount: '0',
  current_dual_type: 'DUAL_BASE',
} as const;

test('the total profit is the interest of the current round and the change in value of the coins', () => {
  // 1% of 1000 USDT. `income` (12) isn't used.
  expect(totalProfitOf(bot, '100').value).toBe('10');
  // The round ends 36.5 days after the bot's start, which is a tenth of a year.
  expect(yearlyReturnOf(bot, '100')).toBe('0.1');

  const selling = { ...holding, current_invest: { ...baseOrder, ...terms, dual_filled: '10' } };
  // A loss of 100, as 10 BTC have fallen from 100 to 90, and interest of 0.1 BTC, which are worth 9.
  expect(totalProfitOf({ ...selling, change_price: '100' }, '90').value).toBe('-91');
});

test('the profit of the rounds is calculated from the payout after an early redemption', () => {
  const redeemed = { ...holding, sub_state: 'redeem_closed' };
  // 10 BTC at 101 are worth 1010 USDT, of which 1000 were invested.
  expect(profitOfRounds({ ...redeemed, change_price: '101' }).value).toBe('10');
  // Without this price, the value of the BTC is unknown.
  expect(profitOfRounds(redeemed)).toMatchObject({ value: '--', apy: '--' });
});

test('the return is unknown if the investment is', () => {
  const withoutInvestment = { ...bot, auto_static: undefined, origin_invest_amount: '0' };
  expect(profitOfRounds(withoutInvestment).ratio.value).toBe('--');
});

test.each([
  [
    'at most at the strike price of 100 while the bot sells them',
    { current_dual_type: 'DUAL_BASE' },
    '120',
    '100',
  ],
  ['at the index price if that is lower', { current_dual_type: 'DUAL_BASE' }, '90', '90'],
  ['at the closing price afterwards', { strategy_state: 'closed', close_price: '80' }, '120', '80'],
  [
    'at the price of the bot’s end while the payout is pending',
    { true_strategy_state: 'waitRelease', stop_run_price: '70' },
    '120',
    '70',
  ],
] as const)('values coins %s', (_, state, indexPrice, price) => {
  expect(valuationPriceOf({ ...bot, ...state }, indexPrice)).toBe(price);
});
