/*
 * Checks how coupons, banners and the newcomers' activity turn server answers into results. Each
 * test replaces the `Network` methods that it expects to be called with spies, then runs the real
 * code on their canned answers. The hooks around the tests reset storage, timers and spies, so the
 * order of the tests doesn't matter to these.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toast';
import { useShowGuideActivity } from '@/home/guide/useShowGuideActivity';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { getActivityBannerLatest } from './activityBanner';
import { collectCoupon, propCoupon } from './propTradingCoupon';

beforeEach(() => {
  localStorage.clear();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
});
afterEach(() => {
  // Fake timers left on by the coupon test would also stop the polling of `waitFor` further down.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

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
  // Must come before `collectCoupon`, so that the timers it starts belong to the fake clock.
  vi.useFakeTimers();
  const post = vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -1, isUnknown: true })));
  // The post only ever fails here, so the status `accepted` can come from nothing but this answer.
  vi.spyOn(Network, 'get').mockReturnValue(of({ coupon: { coupon_id: 'c1', is_collected: true } }));
  // Not awaited yet: that would block the next line, which moves the clock.
  const outcome = collectCoupon(coupon);
  await vi.advanceTimersByTimeAsync(1000);
  expect(await outcome).toMatchObject({ status: 'accepted' });
  expect(post).toHaveBeenCalledTimes(1);
});

test.each([
  ['TRADING_BOT_PROP_TRADING_NEED_KYC', 'Please verify your identity first.'],
  ['TRADING_BOT_PROP_TRADING_COUPON_COUNT_EMPTY', 'All coupons have been collected.'],
])('explains the rejection %s', async (message, expectedText) => {
  const shownToast = vi.spyOn(toasts, 'toast').mockReturnValue();
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  // Both cases have the same code, so the text has to follow from the message.
  vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -1, message })));
  await collectCoupon({ ...coupon, couponId: message });
  expect(shownToast.mock.calls[0]?.[0]).toBe(expectedText);
});

test('returns null if there is no coupon', async () => {
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const coupons: unknown[] = [];
  const request = propCoupon.queryFn();
  // `of` emits synchronously, so the list is filled before the check. A result without `subscribe`
  // would leave it empty and fail the test.
  if ('subscribe' in request) request.subscribe((response) => coupons.push(response));
  expect(coupons).toEqual([null]);
});

test('sends the sign-up time in seconds for banners', () => {
  const get = vi
    .spyOn(Network, 'get')
    .mockReturnValue(of({ top_banner_list: [{ banner_id: 1, title: '' }] }));
  const banners: unknown[] = [];
  const ask = (isLogin: boolean, createTime?: number) =>
    getActivityBannerLatest({ isLogin, createTime, app_lang: 'en' }).subscribe((received) =>
      banners.push(received),
    );
  // The 999 extra milliseconds tell rounding down from rounding to nearest, which would give
  // 1_719_532_801.
  ask(true, 1_719_532_800_999);
  ask(false);
  expect(get.mock.calls.map(([{ data, authType }]) => [data, authType])).toEqual([
    [{ app_lang: 'en', reg_time: 1_719_532_800 }, AuthType.Access],
    [{ app_lang: 'en' }, AuthType.None],
  ]);
  // One empty list for each request: the banner with the empty title is left out.
  expect(banners).toEqual([[], []]);
});

// The expected titles assume the locale `en`. In the last case the file has neither `en` nor
// `default`, so `de` must not be used instead.
test.each([
  ["the user's language", { en: { title: 'Hello' }, default: { title: 'Hi' } }, 'Hello'],
  ['the default language', { de: { title: 'Hallo' }, default: { title: 'Hi' } }, 'Hi'],
  ['nothing', { de: { title: 'Hallo' } }, undefined],
])('shows newcomers the activity in %s', async (_, file, title) => {
  vi.spyOn(Network, 'getCDN').mockReturnValue(of(file));
  const { result } = renderHook(() => useShowGuideActivity(true));
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current.activityData?.title).toBe(title);
});
