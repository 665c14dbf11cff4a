/*
 * Checks which coins a bot pays out, and how much, for the two kinds of bots. Cycle bots are
 * judged by the coins they hold at a given price, one-time bots by how they ended. Both tables
 * spread their cases over one minimal bot, so each case states just the fields that decide its
 * result.
 */
import { expect, test } from 'vitest';
import { currencyOrder } from '@/earn/dual/orders/orderForTests';
import type { DualAutoBotOrder } from './autoTerms';
import { getBTDTotalReceived as payoutOfOneTimeBot, getTotalReceived as payoutOfCycleBot } from './botPayout';

/**
 * Has no amounts, so a case that forgets them gets `ERROR`. The precision of 2 sets the limit for
 * remainders to 0.01 USDT.
 */
const bot: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  currency_precision: 2,
  strategy_state: 'running',
  create_time: 0,
};

// Types of payouts. U: only USDT. B: only BTC. ERROR: unknown.
test.each([
  ['0.5', '100', 'MIXED'],
  ['0', '100', 'U'],
  ['0.5', '0', 'B'],
  // A remainder that is worth less than a cent.
  ['0.00005', '100', 'U'],
  [undefined, undefined, 'ERROR'],
])('a cycle bot that holds %s BTC and %s USDT would pay out %s', (base, currency, type) => {
  const holding = { ...bot, hold_base_amount: base, hold_currency_amount: currency };
  // At a price of 100, 0.00005 BTC are worth 0.005 USDT, below 0.01, so they are dropped.
  expect(payoutOfCycleBot(holding, '100').type).toBe(type);
});

/**
 * Without `origin_dual_type`, the payout code assumes that USDT was invested.
 */
const buysBtc = { ...bot, auto_static: { investment: '1000', income: '12' } };
/**
 * Without `origin_invest_amount`, the totals count as BTC: 2 + 0.1 = 2.1.
 */
const sellsBtc = {
  ...bot,
  origin_dual_type: 'DUAL_BASE',
  auto_static: { investment: '2', income: '0.1' },
} as const;
test.each<[string, DualAutoBotOrder, object]>([
  [
    'its USDT with interest if it was closed before it bought BTC',
    { ...buysBtc, sub_state: 'user_closed' },
    { type: 'U', currency: { value: '1012', unit: 'USDT' } },
  ],
  [
    'the BTC that it has bought',
    { ...buysBtc, sub_state: 'changed', current_invest: { ...currencyOrder, base_settlement: '1.01' } },
    { type: 'B', base: { value: '1.01', unit: 'BTC' } },
  ],
  ['an unknown amount while it is running', { ...buysBtc, sub_state: 'running' }, { type: 'ERROR' }],
  [
    'its BTC with interest if it was closed before it sold them',
    { ...sellsBtc, sub_state: 'user_closed' },
    { type: 'B', base: { value: '2.1', unit: 'BTC' } },
  ],
  [
    'the USDT for which it has sold its BTC',
    { ...sellsBtc, sub_state: 'changed', current_invest: { ...currencyOrder, currency_settlement: '202' } },
    { type: 'U', currency: { value: '202', unit: 'USDT' } },
  ],
])('a one-time bot pays out %s', (_, oneTimeBot, payout) => {
  // Ignores further fields of the payout, such as `display`.
  expect(payoutOfOneTimeBot(oneTimeBot)).toMatchObject(payout);
});
