import { act, renderHook } from '@testing-library/react';
import { map, NEVER, Subject, timer } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import type { Data } from '@/network/answer/fields';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../sandbox/core/signedIn';
import { useTodayPnl } from './today';

/** Response with the value at the start of the day and the deposits since then, both in US dollars. */
const day = (startValue: string, deposit = 0) => ({
  today_init_balances: { total_in_usd: startValue, finance_total_in_usd: 'NaN' },
  today_deposit_withdraw: {
    deposit_in_usd: String(deposit),
    withdraw_in_usd: '0',
    finance_deposit_in_usd: 'NaN',
  },
});

/** Balances in USDT. By default, the total changes as the amount does, and not with prices. */
const balances = (total: number, amount = total) => ({
  total_in_usdt: String(total),
  bot_account: { detail: [{ type: 'spot', timestamp: 1, list: [{ coin: 'USDT', assets: String(amount) }] }] },
});

beforeEach(() => {
  vi.useFakeTimers();
  // No changes arrive from the stream: totals are only polled.
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
});
afterEach(() => {
  vi.useRealTimers();
  notifyUserChange();
});

test('calculates the profit of the day on a slow connection, although the amounts keep changing', () => {
  setDependenciesForTests('http://127.0.0.1:1', signedIn);
  let total = 100;
  let missingAccounts: string[] = [];
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockImplementation(() =>
    timer(10).pipe(map(() => ({ ...balances((total += 1)), circuit_breaker_tag: missingAccounts }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesStat$').mockImplementation(() => timer(8000).pipe(map(() => day('100'))));
  const { result, unmount } = renderHook(() => useTodayPnl());
  // Totals arrive every 5 seconds: 101, 102, 103 and so on. Each request for statistics takes 8 seconds.
  act(() => vi.advanceTimersByTime(8100));
  // The first total of 101 minus the start value of 100.
  expect(result.current?.profit).toBe('1');
  // The second request started after 8 seconds, when the latest total was 102.
  act(() => vi.advanceTimersByTime(8000));
  expect(result.current?.profit).toBe('2');
  // A total without one of the accounts isn't a loss.
  missingAccounts = ['trader_account'];
  total = 0;
  act(() => vi.advanceTimersByTime(30_000));
  expect(Number(result.current?.profit)).toBeGreaterThan(0);
  missingAccounts = [];
  total = 200;
  act(() => vi.advanceTimersByTime(30_000));
  expect(Number(result.current?.profit)).toBeGreaterThan(100);
  unmount();
});

test.each([
  // The total of 100,000 USDT is worth 99,900 dollars.
  ['0.999', '99900'],
  // Without a price, a USDT counts as one dollar.
  ['0', '100000'],
])('shows no profit for an unchanged balance, whatever the price of USDT: %s', (price, startValue) => {
  setDependenciesForTests('http://127.0.0.1:1', signedIn);
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
    timer(10).pipe(map(() => ({ total_in_usdt: '100000', prices: { USDT: { price_in_usd: price } } }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesStat$').mockReturnValue(timer(10).pipe(map(() => day(startValue))));
  const { result, unmount } = renderHook(() => useTodayPnl());
  act(() => vi.advanceTimersByTime(100));
  expect(result.current?.profit).toBe('0');
  unmount();
});

test('shows no loss after a deposit in the background, and nothing after the user has signed out', () => {
  setDependenciesForTests('http://127.0.0.1:1', signedIn);
  let deposit = 0;
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockImplementation(() =>
    timer(900).pipe(map(() => balances(110 + deposit))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesStat$').mockImplementation(() =>
    timer(100).pipe(map(() => day('100', deposit))),
  );
  const profits = new Set<string | undefined>();
  const { result, rerender, unmount } = renderHook(
    (isVisible: boolean) => {
      const today = useTodayPnl(isVisible);
      if (today) profits.add(today.profit);
      return today;
    },
    { initialProps: true },
  );
  act(() => vi.advanceTimersByTime(2000));
  rerender(false);
  deposit = 250;
  act(() => vi.advanceTimersByTime(20_000));
  rerender(true);
  // In small steps, so that `profits` also contains results that are shown only briefly.
  for (let step = 0; step < 20; step += 1) act(() => vi.advanceTimersByTime(500));
  // The total of 110 minus the start value of 100.
  expect([...profits]).toEqual(['10']);
  rerender(false);
  act(() => notifyUserChange());
  expect(result.current).toBeUndefined();
  unmount();
});

test('requests the statistics of the day after a deposit, but not with each price', () => {
  setDependenciesForTests('http://127.0.0.1:1', signedIn);
  const pushes = new Subject<Data>();
  vi.mocked(accountWebSocket.getSpotBalanceObservable).mockReturnValue(pushes);
  let price = 1;
  let deposit = 0;
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockImplementation(() =>
    timer(100).pipe(map(() => balances((100 + deposit) * price, 100 + deposit))),
  );
  const statistics = vi
    .spyOn(AssetAPILib, 'getBalancesStat$')
    .mockImplementation(() => timer(100).pipe(map(() => day('100', deposit))));
  const profits: (string | undefined)[] = [];
  const { unmount } = renderHook(() => profits.push(useTodayPnl()?.profit));
  act(() => vi.advanceTimersByTime(30_000));
  expect(profits.at(-1)).toBe('0');
  statistics.mockClear();
  price = 1.5;
  act(() => vi.advanceTimersByTime(10_000));
  expect(profits.at(-1)).toBe('50');
  expect(statistics).not.toHaveBeenCalled();

  profits.length = 0;
  price = 1;
  deposit = 250;
  // The stream reports the amount at once, but the total is requested afterwards.
  act(() => pushes.next({ balances: [{ coin: 'USDT', assets: '350' }], timestamp: 2 }));
  for (let step = 0; step < 20; step += 1) act(() => vi.advanceTimersByTime(500));
  expect(new Set(profits)).toEqual(new Set(['0']));
  unmount();
});
