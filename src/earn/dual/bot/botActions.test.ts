/*
 * Checks which actions a bot offers and why one of them can be blocked. Both parts start from a
 * bot in its first round that allows six actions, and override only the fields that matter for a
 * case. The date is frozen at `start`, so the time left in a round is exact.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import { start } from '@/earn/dual/products/productForTests';
import { hour } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import { blockReasonOf, botActionsOf } from './botActions';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

/**
 * The cast allows an order with only some of its fields. Two hours remain until it ends, which
 * keeps it out of the last hour.
 */
const round = {
  investment_state: 'FILLED',
  settlement_state: 'UNSETTLED',
  expire_time: start + 2 * hour,
} as DualOrderRecord;
const bot: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'price_limit',
  invest_tag: 'dualCoinAuto',
  base: 'BTC',
  currency: 'USDT',
  strategy_state: 'running',
  true_strategy_state: 'running',
  sub_state: 'running',
  prepare_state: 'none',
  create_time: start,
  current_invest: round,
};

test.each([
  ['runs', {}, 'addPosition reducePosition adjustParam modifyNote redeem close'],
  [
    'has no adjustable settings',
    { sub_order_type: 'price_limit_market_bound' },
    'addPosition reducePosition modifyNote redeem close',
  ],
  ['is scheduled to close', { sub_state: 'user_closed' }, 'modifyNote redeem'],
  // Bots with this tag invest only once.
  ['closes after this investment', { invest_tag: 'autoManualBuytheDip' }, 'modifyNote redeem'],
  ['waits for its payout', { true_strategy_state: 'waitRelease' }, ''],
  ['is closed', { strategy_state: 'closed' }, ''],
] as const)('actions of a bot that %s', (_, about, actions) => {
  // Joining the list makes the display order part of the check.
  expect(botActionsOf({ ...bot, ...about }).join(' ')).toBe(actions);
});

test('a pending transfer blocks further transfers, and the last hour of a round blocks early redemption', () => {
  const moving: DualAutoBotOrder = { ...bot, transfer_bill: { type: 'transfer_in' } };
  expect([blockReasonOf(moving, 'addPosition'), blockReasonOf(moving, 'adjustParam')]).toEqual([
    'transfer',
    undefined,
  ]);
  // One millisecond less than an hour is left. At exactly one hour, `redeem` would still be
  // allowed, as the comparison is `< hour`.
  const late = { ...bot, current_invest: { ...round, expire_time: start + hour - 1 } };
  expect([blockReasonOf(late, 'redeem'), blockReasonOf(late, 'addPosition')]).toEqual([
    'lastHour',
    undefined,
  ]);
  expect(blockReasonOf(bot, 'redeem')).toBeUndefined();
});
