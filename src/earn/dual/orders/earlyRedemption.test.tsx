/*
 * Checks the wording of the remaining time and of a lowered payout, and the conditions for early
 * redemption, with each end time given as an offset from `start`, where the clock stands still.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { start } from '@/earn/dual/products/productForTests';
import { hour } from '@/network/clock/spans';
import { lowerPayoutText } from './confirmLowerPayout';
import { formatExpireTime, isOrderEarlyRedeemable } from './earlyRedemption';
import type { DualOrderRecord } from './orderTerms';
import { getRedeemInfo } from './redeemInfo';

beforeEach(() => {
  vi.useFakeTimers({ now: start, toFake: ['Date'] });
});

test('early redemption shows the remaining time and a lower payout', () => {
  const t = (id: string, values?: object) => `${id} ${JSON.stringify(values)}`;
  // 30 hours are 1.25 days, and the part of a day is cut off.
  expect(formatExpireTime(start + 30 * hour, t)).toBe('common_time_days {"day":1}');
  // One millisecond short of 6 hours counts as 5, as hours are rounded down too.
  expect(formatExpireTime(start + 6 * hour - 1, t)).toBe('common_time_hour {"hour":5}');
  expect(formatExpireTime(Number.NaN, t)).toBe('--');
  const order = { dual_type: 'DUAL_CURRENCY', currency: 'USDT', currency_precision: 2 } as DualOrderRecord;
  const redemption = { dual_type: 'DUAL_CURRENCY', redeem_currency_amount: '99.8' } as const;
  expect(lowerPayoutText(getRedeemInfo(order, redemption), '100.5')).toBe(
    'You would now get 99.80 USDT instead of 100.50 USDT.',
  );
});

test.each([
  [2 * hour, {}, true],
  // Too late: an order can't be redeemed in its last hour.
  [hour, {}, false],
  // Without a known end, the server decides.
  [Number.NaN, {}, true],
  // A first investment uses the user's own money.
  [2 * hour, { extra: { activity_type: 'user_first', activity_id: '5' } }, true],
  // Trial money can't be redeemed early.
  [2 * hour, { extra: { activity_type: 'trial_fund', activity_id: '5' } }, false],
])('%d ms before its end, an order with %o can be redeemed early: %s', (remaining, about, isRedeemable) => {
  // Filled, unsettled and without a `redeem_state`, the order meets the other conditions, so only
  // the end time and `extra` decide. Exactly one hour left is already refused, since the limit
  // itself belongs to the last hour.
  const order = {
    investment_state: 'FILLED',
    settlement_state: 'UNSETTLED',
    expire_time: start + remaining,
    ...about,
  } as DualOrderRecord;
  expect(isOrderEarlyRedeemable(order)).toBe(isRedeemable);
});
