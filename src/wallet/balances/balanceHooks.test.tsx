/*
 * Checks how often a form and the assets page request balances, depending on the account stream.
 * Fake timers move the clock, a subject plays the stream, and a spy answers each request with the
 * same snapshot. The steps build on each other: the form stays mounted, and each stream update has
 * a later timestamp than the last.
 */
import { act, renderHook } from '@testing-library/react';
import { of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { dispatch } from '@/base/store/store';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AssetAPILib } from './AssetAPILib';
import { useCoinBalance } from './balanceHooks';
import type { FullBalanceSnapshot } from './balanceRecords';
import { useBalancesFull } from './fullBalance';

/**
 * Vitest moves `vi.mock` above the imports, so the function that its factory uses must be hoisted
 * too.
 */
const isConnected = vi.hoisted(() => vi.fn(() => true));
vi.mock(import('@/account/stream/accountStream'), async (original) => ({
  ...(await original()),
  isStreamConnected: isConnected,
}));

test('updates a form from the stream, and rarely requests all balances', () => {
  // Must come before the hooks are rendered, or their polling would use real timers.
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  const apiKey = { exchange: 'velkor.v2', key_id: '', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', apiKey, isInitialized: true });
  const streamUpdates = new Subject<{ balances: object[]; timestamp: number }>();
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(streamUpdates);
  const list = [{ coin: 'USDT', free: '100' }];
  const snapshot: FullBalanceSnapshot = { bot_account: { detail: [{ type: 'spot', timestamp: 1, list }] } };
  const loadBalances = vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(snapshot));
  // Clears earlier calls first, so the result covers only the given time span.
  const countRequests = (ms: number) => {
    loadBalances.mockClear();
    act(() => vi.advanceTimersByTime(ms));
    return loadBalances.mock.calls.length;
  };

  const form = renderHook(({ coin }) => useCoinBalance(coin)?.available, { initialProps: { coin: 'USDT' } });
  expect(countRequests(1000)).toBe(1);
  // Every 30 seconds.
  expect(countRequests(minute)).toBe(2);
  act(() => streamUpdates.next({ balances: [{ coin: 'USDT', free: '40' }], timestamp: 2 }));
  // The 40 can only come from the stream, as the mocked response still says 100.
  expect(form.result.current).toBe(40);
  expect(countRequests(1000)).toBe(0);

  // Without a connection, the stream sends no updates.
  isConnected.mockReturnValue(false);
  // Every 5 seconds.
  expect(countRequests(minute)).toBe(12);
  // Reconnects first, so that the next request is caused by the stream update and not by the
  // faster polling.
  isConnected.mockReturnValue(true);

  // The stream omits meme coins, so they are requested after each update.
  form.rerender({ coin: 'WOOF' });
  act(() => streamUpdates.next({ balances: [{ coin: 'USDT', free: '30' }], timestamp: 3 }));
  // The update is about USDT, yet it triggers a request, because the form now shows WOOF, which
  // isn't in the spot group.
  expect(countRequests(1000)).toBe(1);

  // Total values change with the prices, which aren't part of the stream, so they are requested every 5 seconds.
  const assets = renderHook(() => useBalancesFull('en'));
  // A minute holds 12 intervals of 5 seconds; the lower bound leaves room for extra requests, such
  // as one on mounting.
  expect(countRequests(minute)).toBeGreaterThan(11);
  assets.unmount();
  // Unmounted while the timers are still fake, so that no polling outlives the test.
  form.unmount();
  vi.useRealTimers();
});
