/*
 * Runs the hooks and the steps behind the trip screen on hand-made orders and compares the
 * amounts, texts and links that come out. The tables build on each other: first the bare amount
 * from `useCashBackAmount`, then the wording that `useTripTexts` chooses around it, then the
 * payout step in `CashBackSteps`. The last table covers the booking link, which depends on the
 * environment and the signed-in account, so it changes both and signs out at its end.
 */
import { cleanup, render, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { toTripOrder } from '@/card/benefitTerms';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { useCashBackAmount } from './cashback';
import { CashBackSteps } from './CashBackSteps';
import { useCreateTripLink } from './tripLink';
import { useTripTexts } from './tripTexts';

// `void` drops the result, because Vitest would run a function returned from `beforeEach` as a
// cleanup.
beforeEach(() => void setDependenciesForTests('https://velkor.test'));
afterEach(() => void vi.unstubAllEnvs());

const flight = { biz_category: 'FLIGHT_TICKET' } as const;
// The orders go to the hook without `toTripOrder`, so amounts can be texts, numbers or missing.
// Only the flight with the amount "0" counts as pending; a seat or hotel without an amount reads
// "0 USDT". The expected minus is the sign "−", which a typed hyphen wouldn't match.
test.each([
  ['a flight before the calculation', { extra_data: flight, cashback_amount: '0' }, true, 'Being worked out'],
  // Rounded down to four decimals.
  ['a flight', { extra_data: flight, cashback_amount: '1.23456' }, false, '1.2345 USDT'],
  ['an extra of a flight', { extra_data: { ...flight, sub_biz_category: 'SEAT' } }, false, '0 USDT'],
  ['a hotel', { extra_data: { biz_category: 'HOTEL' as const } }, false, '0 USDT'],
  ['an unknown category', { cashback_amount: 2 }, false, '2 USDT'],
  // A single decimal is padded.
  ['a cancelled booking', { cashback_amount: '-2.5' }, false, '−2.50 USDT'],
])('cashback of %s', (_, order, isPendingFlight, amount) =>
  expect(renderHook(() => useCashBackAmount(order)).result.current).toEqual({ isPendingFlight, amount }),
);

// The order of the checks in `useTripTexts` matters here: −2.5 is caught before the status
// CANCELLED, which would otherwise read "No cashback". PAID tells "0" from a missing amount. The
// last row reads "--" only if the unknown status is undefined after `toTripOrder`.
test.each([
  ['PENDING', undefined, 'Being worked out'],
  ['CONFIRMED', '0', 'Being worked out'],
  ['PAID', '6', '6 USDT'],
  ['PAID', '0', '0 USDT'],
  ['PAID', undefined, '--'],
  ['CANCELLED', undefined, 'No cashback'],
  // Cancelled after the payout, so the cashback is owed.
  ['CANCELLED', '-2.5', '−2.50 USDT'],
  ['A_NEW_STATUS', 0, '--'],
])(
  'the cashback of a hotel with the status %s and the amount %s reads %s',
  (status, cashback_amount, text) => {
    const order = toTripOrder({ status, cashback_amount, extra_data: { biz_category: 'HOTEL' } });
    expect(renderHook(() => useTripTexts(order)).result.current.amount).toBe(text);
  },
);

test.each([
  ['a flight', undefined, 1],
  ['a seat, which has no cashback', 'SEAT', 0],
])('announces the payout of the cashback of %s only if there is one', (_, sub_biz_category, count) => {
  const extra_data = { ...flight, sub_biz_category };
  render(<CashBackSteps order={toTripOrder({ status: 'PENDING', extra_data })} />);
  // `queryAllByText` returns an empty list where `getAllByText` would throw, so the count 0 can be
  // checked too.
  expect(screen.queryAllByText('Cashback paid')).toHaveLength(count);
  // Unmounts the steps, so that the next row doesn't count this row's texts.
  cleanup();
});

test.each([
  // Chinese users get the partner's site in traditional Chinese.
  ['zh-CN', 'https://tw.trips.test/', 'zh-TW'],
  // The partner has no Arabic site, so the link opens the domain without a subdomain.
  ['ar', 'https://trips.test/', 'en'],
  [undefined, 'https://www.trips.test/', 'en'],
])('users with the language %s book at %s', (language, site, locale) => {
  vi.stubEnv('EXPO_PUBLIC_TRAVEL_DOMAIN', 'trips.test');
  vi.stubEnv('EXPO_PUBLIC_TRAVEL_CAMPAIGN', 'D1234567');
  dispatch(AccountAction.signOut);
  // Renders the hook anew at each call, so the link reflects the account at that moment.
  const link = () => renderHook(() => useCreateTripLink(language)).result.current;
  // `Allianceid` and `SID` are empty, as their settings are missing here.
  const queryOf = (uid: string) => `?Allianceid=&SID=&trip_sub1=${uid}&trip_sub3=D1234567&locale=${locale}`;
  expect(link()).toBe(site + queryOf(''));
  // The two ids differ on purpose: `uid` must end up in `trip_sub1`, not `userId`.
  dispatch(AccountAction.signIn, { userId: '1', uid: '77', isInitialized: true });
  expect(link()).toBe(site + queryOf('77'));
  dispatch(AccountAction.signOut);
});
