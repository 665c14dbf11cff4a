import { beforeEach, expect, test, vi } from 'vitest';
import { baseOrder, currencyOrder } from '@/earn/dual/orders/orderForTests';
import { start } from '@/earn/dual/products/productForTests';
import { day } from '@/network/clock/spans';
import { currentRoundEnd, getOrderCalculatingIndex, IsBilling, isCloseRequested } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { getBTDTotalReceived, getTotalReceived } from './botPayout';
import { getBCApyValue, getBCArbitrageInterest, getBCOrderProfit } from './cycleBotProfit';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

// In names, `BC` stands for bots that buy and sell in cycles, `BTD` for those that end with their first conversion.

/** Has bought and sold in cycles for 26.5 days. The current cycle invests 1000 USDT. */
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
  current_invest: { ...currencyOrder, dual_filled: '10', currency_filled: '1000' },
  round: 2,
};

// U: only USDT. B: only the base coin. ERROR: unknown.
test.each([
  ['0.5', '100', 'MIXED'],
  ['0', '100', 'U'],
  ['0.5', '0', 'B'],
  // A remainder that is worth less than a cent.
  ['0.00005', '100', 'U'],
  [undefined, undefined, 'ERROR'],
])('a bot that holds %s BTC and %s USDT would pay out %s', (base, currency, type) => {
  const order = { ...bot, hold_base_amount: base, hold_currency_amount: currency };
  expect(getTotalReceived(order, '100').type).toBe(type);
});

test.each([
  // Investment and income.
  [{ sub_state: 'user_closed' }, { type: 'U', currency: { value: '1012', unit: 'USDT' } }],
  // "changed": the investment was converted, here into BTC.
  [
    { sub_state: 'changed', current_invest: { ...currencyOrder, base_settlement: '1.01' } },
    { type: 'B', base: { value: '1.01', unit: 'BTC' } },
  ],
  [{ sub_state: 'running' }, { type: 'ERROR' }],
  // A sale pays out the other coin, unless it was never executed.
  [
    {
      origin_dual_type: 'DUAL_BASE',
      sub_state: 'user_closed',
      auto_static: { investment: '2', income: '0.1' },
    },
    { type: 'B', base: { value: '2.1', unit: 'BTC' } },
  ],
  [
    {
      origin_dual_type: 'DUAL_BASE',
      sub_state: 'changed',
      current_invest: { ...currencyOrder, currency_settlement: '202' },
    },
    { type: 'U', currency: { value: '202', unit: 'USDT' } },
  ],
] as const)('payout of a bot that ends with its first conversion: %o', (state, received) => {
  expect(getBTDTotalReceived({ ...bot, ...state })).toMatchObject(received);
});

test('the profit of a cycle bot is its interest and the change in value of its coins', () => {
  // The running cycle earns 10, which is 1% of 1000 USDT, and ends 36.5 days after the bot's start. `income` (12) isn't used.
  expect(getBCOrderProfit(bot, '100').value).toBe('10');
  expect(getBCApyValue(bot, '100')).toBe('0.1');

  const holding = {
    ...bot,
    hold_base_amount: '10',
    hold_currency_amount: '0',
    current_dual_type: 'DUAL_BASE',
  } as const;
  const selling = { ...holding, current_invest: { ...baseOrder, dual_filled: '10' } };
  // A loss of 100, as 10 BTC have fallen from 100 to 90, and interest of 0.1 BTC, which are worth 9.
  expect(getBCOrderProfit({ ...selling, change_price: '100' }, '90').value).toBe('-91');

  // After an early redemption, the profit is only known with the price at which the coins are converted.
  const redeemed = { ...holding, sub_state: 'redeem_closed' };
  expect(getBCArbitrageInterest(redeemed)).toMatchObject({ value: '--', apy: '--' });
  // 10 BTC at 101 are worth 1010 USDT, of which 1000 were invested.
  expect(getBCArbitrageInterest({ ...redeemed, change_price: '101' }).value).toBe('10');
  expect(
    getBCArbitrageInterest({ ...bot, auto_static: undefined, origin_invest_amount: '0' }).ratio.value,
  ).toBe('--');
});

// With a strike price of 100, a sale yields at most 100.
test.each([
  [{ current_dual_type: 'DUAL_BASE' }, '120', '100'],
  [{ current_dual_type: 'DUAL_BASE' }, '90', '90'],
  [{ strategy_state: 'closed', close_price: '80' }, '120', '80'],
  [{ true_strategy_state: 'waitRelease', stop_run_price: '70' }, '120', '70'],
] as const)('%o selects the price at which coins are valued', (state, indexPrice, price) => {
  expect(getOrderCalculatingIndex({ ...bot, ...state }, indexPrice)).toBe(price);
});

test.each([
  ['runs', { expire_time: start + day }, start + day],
  ['has ended and is being settled', { expire_time: start - 1 }, undefined],
  ['was redeemed early', { expire_time: start + day, redeem_state: 'REDEEMED' }, undefined],
])('end of the current round of a bot whose investment %s: %o', (_, state, end) => {
  expect(currentRoundEnd({ current_invest: { ...currencyOrder, ...state } })).toBe(end);
});

test('an investing bot is busy unless a transfer delays it, and a pending close can be cancelled until it is closed', () => {
  const investing = { ...bot, strategy_state: 'investIn' };
  expect(IsBilling(investing)).toBe(true);
  expect(IsBilling({ ...investing, transfer_bill: { time_cost_gt_minute: 1 } })).toBe(false);
  const closing = { ...bot, prepare_state: 'prepare_close' };
  expect(isCloseRequested(closing)).toBe(true);
  expect(isCloseRequested({ ...closing, strategy_state: 'closed' })).toBe(false);
});
