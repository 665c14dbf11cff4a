/*
 * Checks how a coupon is collected and read, with `Network` mocked. `collectCoupon` runs with its
 * real locking, checking and reporting, so the tests judge it by its outcome, its requests and its
 * toast.
 */
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toast';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { collectCoupon, propCoupon } from './propTradingCoupon';

beforeEach(() => setDependenciesForTests('http://localhost', { getUserId: () => of('1') }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * `collectCoupon` reads only `couponId`. The other fields complete the type.
 */
const coupon = {
  couponId: 'c1',
  couponType: 'EXPERIENCE',
  planMod: 'NORMAL',
  amount: '50',
  coin: 'USDT',
  endTime: 0,
  isCollected: false,
} as const;

test('after a lost response, reads the coupon instead of collecting it twice', async () => {
  vi.useFakeTimers();
  // `isUnknown` marks the response as lost, so the result is looked up with the GET below.
  const post = vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -1, isUnknown: true })));
  vi.spyOn(Network, 'get').mockReturnValue(of({ coupon: { coupon_id: 'c1', is_collected: true } }));
  // Not awaited yet, because the lookup waits for a timer that only the next step advances.
  const outcome = collectCoupon(coupon);
  // The app looks for the result half a second after the lost response.
  await vi.advanceTimersByTimeAsync(1000);
  expect(await outcome).toMatchObject({ status: 'accepted' });
  expect(post).toHaveBeenCalledTimes(1);
});

test.each([
  ['TRADING_BOT_PROP_TRADING_NEED_KYC', 'offer_coupon_identity'],
  ['TRADING_BOT_PROP_TRADING_COUPON_COUNT_EMPTY', 'offer_coupon_none_left'],
])('explains the rejection %s', async (message, expectedText) => {
  const shownToast = vi.spyOn(toasts, 'toast').mockReturnValue();
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  // Without `isUnknown` the error is a definite rejection, whose `message` selects the text.
  vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -1, message })));
  // The first test has already collected the coupon "c1".
  await collectCoupon({ ...coupon, couponId: message });
  // This test loads no texts, so the toast shows the id.
  expect(shownToast.mock.calls[0]?.[0]).toBe(expectedText);
});

test('returns null if there is no coupon', async () => {
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  // Collecting the values in an array distinguishes an emitted `null` from no value at all.
  const coupons: unknown[] = [];
  const request = propCoupon.queryFn();
  // The type of `queryFn` also allows a promise.
  if ('subscribe' in request) request.subscribe((response) => coupons.push(response));
  expect(coupons).toEqual([null]);
});
