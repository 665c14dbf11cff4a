/*
 * Checks how a bot's state is worked out from the fields of its order: when the current round
 * ends, whether the next investment is being placed, and whether a requested close is still
 * pending. The cases override single fields of shared sample orders, with the date frozen at the
 * sample product's `start`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { currencyOrder } from '@/earn/dual/orders/orderForTests';
import { start } from '@/earn/dual/products/productForTests';
import { day } from '@/network/clock/spans';
import { IsBilling as isPlacingInvestment, isCloseRequested } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { currentRoundEnd } from './roundEnd';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

const bot: DualAutoBotOrder = {
  hm_order_id: '9',
  hm_order_type: 'dual_auto',
  sub_order_type: 'cycle_buy',
  base: 'BTC',
  currency: 'USDT',
  strategy_state: 'running',
  create_time: start,
  current_invest: currencyOrder,
};

test.each([
  ['runs', { expire_time: start + day }, start + day],
  ['has ended and is being settled', { expire_time: start - 1 }, undefined],
  ['was redeemed early', { expire_time: start + day, redeem_state: 'REDEEMED' }, undefined],
])('end of the current round of a bot whose investment %s: %o', (_, state, end) => {
  expect(currentRoundEnd({ current_invest: { ...currencyOrder, ...state } })).toBe(end);
});

test('a bot places its next investment unless a transfer delays it', () => {
  const investing = { ...bot, strategy_state: 'investIn' };
  expect(isPlacingInvestment(investing)).toBe(true);
  // A delay of 1 already counts, as the comparison is `>= 1`. Without a `transfer_bill` the delay
  // is NaN, so the case above isn't delayed.
  expect(isPlacingInvestment({ ...investing, transfer_bill: { time_cost_gt_minute: 1 } })).toBe(false);
});

test('a requested close is pending until the bot is closed', () => {
  const closing = { ...bot, prepare_state: 'prepare_close' };
  expect(isCloseRequested(closing)).toBe(true);
  // `isCloseRequested` checks for closed bots first, so the leftover `prepare_close` has no
  // effect.
  expect(isCloseRequested({ ...closing, strategy_state: 'closed' })).toBe(false);
});
