import { beforeEach, expect, test, vi } from 'vitest';
import { calcAnnualizedValue, useManualRedeemProfit } from '@/earn/spare/dual';
import { day } from '@/network/clock/spans';
import { currentRoundEnd, getOrderCalculatingIndex, IsBilling, isCloseRequested } from './bot/autoState';
import type { DualAutoBotOrder } from './bot/autoTerms';
import { getBTDTotalReceived, getTotalReceived } from './bot/botPayout';
import { getBCApyValue, getBCArbitrageInterest, getBCOrderProfit } from './bot/cycleBotProfit';
import { parseDualOrder } from './orders/orderRatio';
import { getRoundArbitrageInterest } from './orders/roundProfit';
import { dualCoinFMVipProductToVo, filterProduct } from './products/annualized';
import { product, start } from './products/productForTests';
import type { DualOrderRecord } from './terms';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

// The yearly rate is 36.5%, as the product yields 1% in ten days. `profit_cos_ratio` is a factor of this yield.
test('calculates the yearly rate for the remaining time, and applies the factor of an activity once', () => {
  expect(filterProduct(product)).toMatchObject({
    annualizedRate: '0.365',
    annualized: '+36.5%',
    profit_cos_ratio: '1',
  });
  const boosted = { ...product, extra: { activity_type: 'user_first', extra_profit_mul: '3' } };
  expect(filterProduct(boosted)).toMatchObject({
    annualizedRate: '1.095',
    profit_cos_ratio: '3',
    origin_profit_cos_ratio: '1',
  });
});

test('products that are parsed together use the same time, later ones the current time', async () => {
  const first = calcAnnualizedValue(product);
  vi.setSystemTime(start + day);
  expect(calcAnnualizedValue(product)).toBe(first);
  await Promise.resolve();
  expect(Number(calcAnnualizedValue(product))).toBeGreaterThan(Number(first));
});

// The ratio of the VIP product itself is 1.
test.each([
  [undefined, '0%', false],
  ['1', '0%', false],
  // 1 / 0.7457 is 1.341, rounded up to whole percents.
  ['0.7457', '35%', true],
])('a VIP product whose regular ratio is %s is better by %s', (regular, increase, isShown) => {
  expect(dualCoinFMVipProductToVo({ ...product, regular_profit_cos_ratio: regular })).toMatchObject({
    profitIncrease: increase,
    isShowProfitIncrease: isShown,
  });
});

/** 100 USDT, invested for ten days. The interest for the whole term is 1% (`currency_settle_ratio`). */
const cycle: DualOrderRecord = {
  client_dual_id: '7',
  base: 'BTC',
  currency: 'USDT',
  dual_type: 'DUAL_CURRENCY',
  product_id: '1',
  strike: '100',
  create_time: start,
  expire_time: start + 10 * day,
  base_profit: '0.001',
  base_settle_ratio: '0.01',
  currency_settle_ratio: '0.01',
  dual_filled: '1',
  currency_filled: '100',
  investment_state: 'FILLED',
  settlement_state: 'UNSETTLED',
};
/** The same with 2 BTC. */
const inBase: DualOrderRecord = { ...cycle, dual_type: 'DUAL_BASE', dual_filled: '2', base_filled: '2' };

test('calculates the interest of an investment in the invested coin', () => {
  // The ratio is the yield of the term divided by `base_profit`: 0.002 / 0.001.
  expect(parseDualOrder({ ...cycle, currency_settle_ratio: '0.002' }).profit_cos_ratio).toBe('2');
  expect(parseDualOrder({ ...cycle, base_profit: '0' }).profit_cos_ratio).toBe('0');
  expect(getRoundArbitrageInterest(cycle)).toEqual({ value: '1', display: '1', unit: 'USDT' });
  expect(getRoundArbitrageInterest(inBase)).toEqual({ value: '0.02', display: '0.02', unit: 'BTC' });
});

test.each([
  ['100.5', true, '0.5', '50.00%', '0.50%'],
  ['99', false, '-1', '-100.00%', '-1.00%'],
])(
  'early redemption of a cycle that pays back %s of 100',
  (payout, isGain, profit, ofInterest, ofPrincipal) => {
    const redemption = {
      dual_type: 'DUAL_CURRENCY',
      currency_amount: '100',
      redeem_currency_amount: payout,
    } as const;
    // A plain function, despite its name. `true` enables the calculation.
    expect(useManualRedeemProfit({ ...cycle, redemption }, true)).toEqual({
      showRedeemProfit: isGain,
      redeemProfit: profit,
      redeemProfitRatio: ofInterest,
      redeemProfitRate: ofPrincipal,
    });
  },
);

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
  current_invest: { ...cycle, dual_filled: '10', currency_filled: '1000' },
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
    { sub_state: 'changed', current_invest: { ...cycle, base_settlement: '1.01' } },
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
      current_invest: { ...cycle, currency_settlement: '202' },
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
  const selling = { ...holding, current_invest: { ...inBase, dual_filled: '10' } };
  // A loss of 100, as 10 BTC have fallen from 100 to 90, and interest of 0.1 BTC, which are worth 9.
  expect(getBCOrderProfit({ ...selling, change_price: '100' }, '90').value).toBe('-91');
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
  expect(currentRoundEnd({ current_invest: { ...cycle, ...state } })).toBe(end);
});

test('an investing bot is busy unless a transfer delays it, and a pending close can be cancelled until it is closed', () => {
  const investing = { ...bot, strategy_state: 'investIn' };
  expect(IsBilling(investing)).toBe(true);
  expect(IsBilling({ ...investing, transfer_bill: { time_cost_gt_minute: 1 } })).toBe(false);
  const closing = { ...bot, prepare_state: 'prepare_close' };
  expect(isCloseRequested(closing)).toBe(true);
  expect(isCloseRequested({ ...closing, strategy_state: 'closed' })).toBe(false);
});
