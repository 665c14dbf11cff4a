/*
 * Checks the helpers behind the card benefits: split amounts, cashback, travel links, months,
 * gradients and the lounge pass. Plain functions are called directly, while hooks are rendered and
 * read once per call. The account store, the clock and the environment are shared between tests,
 * so whatever a test changes there is put back afterwards.
 */
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { lendForTests } from '@/network/dependency/lendForTests';
import { useCashBackAmount } from './cashback';
import { gainText, getDecimalDisplay } from './decimalDisplay';
import { generateGradient } from './generateGradient';
import { actionFor } from './loungePass';
import { getCurrentAndNextMonth, getMonthName } from './months';
import { useCreateTripLink } from './tripLink';

// `void` discards the result, because Vitest would run a function returned from `beforeEach` as a
// cleanup.
beforeEach(() => void lendForTests('https://velkor.test'));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

const writeIn = (locale: string) => (value: Numeric, options?: NumOptions) =>
  formatNumber(value, locale, options);

// The large integer part has no sign, so -12.5 gives 12 and "12.50". Surplus digits are cut, not
// rounded: 1234.567 ends in 56. A missing value counts as 0, but "NaN" is shown as dashes.
test.each([
  ['-12.5', 'en', 12, '50', '12.50'],
  ['10', 'en', 10, '0000', '10.0000'],
  ['10.01', 'en', 10, '01', '10.01'],
  ['0.00021', 'en', 0, '00021', '0.00021'],
  ['1234.567', 'de', 1234, '56', '1.234,56'],
  [undefined, 'en', 0, '', '0'],
  ['NaN', 'en', 0, '', '--'],
])('%s in %s, as large letters show it', (value, locale, integerDisplay, decimalDisplay, fullDisplay) => {
  expect(getDecimalDisplay(value, writeIn(locale))).toMatchObject({
    integerDisplay,
    decimalDisplay,
    fullDisplay,
  });
});

test('only money that came in has a plus', () =>
  expect(['0.5', '0', 'NaN'].map((value) => gainText(value, writeIn('en')))).toEqual(['+0.5', '0', '--']));

const flight = { biz_category: 'FLIGHT_TICKET' } as const;
// Only a flight without a sub-category is pending while its cashback is 0; a seat on it shows 0 at
// once. Amounts are cut to four decimals, so 1.23456 becomes 1.2345.
test.each([
  ['a flight before it is settled', { extra_data: flight, cashback_amount: '0' }, true, 'Being worked out'],
  ['a flight', { extra_data: flight, cashback_amount: '1.23456' }, false, '1.2345 USDT'],
  ['a part of a flight', { extra_data: { ...flight, sub_biz_category: 'SEAT' } }, false, '0 USDT'],
  ['a hotel', { extra_data: { biz_category: 'HOTEL' as const } }, false, '0 USDT'],
  ['something unknown', { cashback_amount: 2 }, false, '2 USDT'],
])('the cashback of %s', (_, order, isPendingFlight, amount) =>
  expect(renderHook(() => useCashBackAmount(order)).result.current).toEqual({ isPendingFlight, amount }),
);

test.each([
  ['zh-CN', 'https://tw.trips.test/', 'zh-TW'],
  ['ar', 'https://trips.test/', 'en'],
  [undefined, 'https://www.trips.test/', 'en'],
])('who reads %s books at %s', (language, site, locale) => {
  vi.stubEnv('EXPO_PUBLIC_TRAVEL_DOMAIN', 'trips.test');
  vi.stubEnv('EXPO_PUBLIC_TRAVEL_CAMPAIGN', 'D1234567');
  // Signs out first, so that the first link has an empty `trip_sub1` whatever ran before.
  dispatch(AccountAction.signOut);
  // Renders anew on each call, so the second link sees the user who has signed in meanwhile.
  const link = () => renderHook(() => useCreateTripLink(language)).result.current;
  const about = (uid: string) => `?Allianceid=&SID=&trip_sub1=${uid}&trip_sub3=D1234567&locale=${locale}`;
  expect(link()).toBe(site + about(''));
  dispatch(AccountAction.signIn, { userId: '77', isInitialized: true });
  expect(link()).toBe(site + about('77'));
  dispatch(AccountAction.signOut);
});

test('a month ends where the next one is shorter', () => {
  // `Date` counts months from 0, the helper from 1. One month after 31 January 2027 must be 28
  // February, not a day in March.
  vi.useFakeTimers({ now: new Date(2027, 0, 31, 12) });
  expect(getCurrentAndNextMonth().next).toEqual({ year: 2027, month: 2, day: 28 });
  vi.setSystemTime(new Date(2026, 11, 24, 12));
  expect(getCurrentAndNextMonth().isNextMonthCrossYear).toBe(true);
  expect([getMonthName(3, 'de'), getMonthName(3, 'en-US')]).toEqual(['3', 'Mar']);
});

test('colours between colours', () => {
  // The middle colour is halfway in each channel, rounded up: 255 / 2 = 127.5 becomes 128, or 80
  // in hex, and 1 / 2 becomes 01.
  expect(generateGradient(['#000000', '#FF8001'], 3)).toEqual(['#000000', '#804001', '#FF8001']);
  expect(generateGradient(['#000000', '#FF8001'], 1)).toEqual(['#000000']);
});

const pass = (cur_exchange_times: number, need_points = 100) => ({
  equity_id: 'PRIORITY_PASS',
  need_points,
  cur_exchange_times,
});
// A pass redeemed once can be used even if the credits are unknown. Otherwise the credits must
// reach the price: 100 suffice, 99 don't. An unknown price, balance or pass offers nothing.
test.each([
  ['use', pass(1), undefined],
  ['redeem', pass(0), 100],
  [undefined, pass(0), 99],
  [undefined, pass(0), undefined],
  [undefined, pass(0, Number.NaN), 500],
  [undefined, undefined, 500],
])('%s is what can be done with %o and %s credits', (action, equity, points) =>
  expect(actionFor(equity, points)).toBe(action),
);
