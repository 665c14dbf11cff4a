/*
 * Runs `useTodayPnl` on fake timers, with balances that answer after 10 ms and statistics of the
 * day that need 8 seconds. A newer total must not cancel a pending request for the statistics, or
 * a total that changes faster than they arrive would keep the gain unknown.
 */
import { act, renderHook } from '@testing-library/react';
import { map, NEVER, timer } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { accountWebSocket } from '@/trade_api/live/accountWebSocket';
import { AssetAPILib } from './AssetAPILib';
import { useTodayPnl } from './today';

test('the gain of the day arrives on a slow line too, while what everything is worth changes', () => {
  vi.useFakeTimers();
  lendForTests('http://127.0.0.1:1', signedIn);
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  let total = 100;
  let late: string[] = [];
  // `total` and `late` are read when a response fires, so each response is 1 higher than the last,
  // and the assignments below affect later ones.
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockImplementation(() =>
    timer(10).pipe(map(() => ({ total_in_usdt: String((total += 1)), circuit_breaker_tag: late }))),
  );
  vi.spyOn(AssetAPILib, 'getBalancesStat$').mockImplementation(() =>
    timer(8000).pipe(map(() => ({ today_init_balances: { total_in_usd: '100' } }))),
  );
  const { result, unmount } = renderHook(() => useTodayPnl());
  act(() => vi.advanceTimersByTime(8100));
  // The first total is 101, and the day began with 100.
  expect(result.current?.gain).toBe('1');
  // The total that had come meanwhile is next.
  act(() => vi.advanceTimersByTime(8000));
  expect(result.current?.gain).toBe('2');
  // A total that lacks an account is no loss.
  late = ['trader_account'];
  total = 0;
  act(() => vi.advanceTimersByTime(30_000));
  // If a total of about 1 got through, the gain would be near -99.
  expect(Number(result.current?.gain)).toBeGreaterThan(0);
  late = [];
  total = 200;
  act(() => vi.advanceTimersByTime(30_000));
  expect(Number(result.current?.gain)).toBeGreaterThan(100);
  unmount();
  vi.useRealTimers();
});
