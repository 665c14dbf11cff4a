import { beforeEach, expect, test, vi } from 'vitest';
import { start } from '@/earn/dual/products/productForTests';
import type { DualOrderRecord } from '@/earn/dual/terms';
import { hour } from '@/network/clock/spans';
import type { DualAutoBotOrder } from './autoTerms';
import { botActionsOf, holdUpOf } from './botActions';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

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
    'has nothing to adjust',
    { sub_order_type: 'price_limit_market_bound' },
    'addPosition reducePosition modifyNote redeem close',
  ],
  ['is to close', { sub_state: 'user_closed' }, 'modifyNote redeem'],
  ['ends with this investment', { invest_tag: 'autoManualBuytheDip' }, 'modifyNote redeem'],
  ['waits for its money', { true_strategy_state: 'waitRelease' }, ''],
  ['is over', { strategy_state: 'closed' }, ''],
] as const)('a bot that %s', (_, about, actions) => {
  expect(botActionsOf({ ...bot, ...about }).join(' ')).toBe(actions);
});

test('money that moves holds up what would move more of it; the last hour only leaving early', () => {
  const moving: DualAutoBotOrder = { ...bot, transfer_bill: { type: 'transfer_in' } };
  expect([holdUpOf(moving, 'addPosition'), holdUpOf(moving, 'adjustParam')]).toEqual(['transfer', undefined]);
  const late = { ...bot, current_invest: { ...round, expire_time: start + hour - 1 } };
  expect([holdUpOf(late, 'redeem'), holdUpOf(late, 'addPosition')]).toEqual(['lastHour', undefined]);
  expect(holdUpOf(bot, 'redeem')).toBeUndefined();
});
