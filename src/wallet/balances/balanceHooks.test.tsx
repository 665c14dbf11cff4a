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

const isStreamHeard = vi.hoisted(() => vi.fn(() => true));
vi.mock(import('@/account/stream/accountStream'), async (original) => ({
  ...(await original()),
  isStreamConnected: isStreamHeard,
}));

test('a form shows each told change at once, and asks for the whole account only now and then', () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  const apiKey = { exchange: 'velkor.v2', key_id: '', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', apiKey, isInitialized: true });
  const pushes = new Subject<{ balances: object[]; timestamp: number }>();
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(pushes);
  const list = [{ coin: 'USDT', free: '100' }];
  const snapshot: FullBalanceSnapshot = { bot_account: { detail: [{ type: 'spot', timestamp: 1, list }] } };
  const ask = vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(snapshot));
  const askedWithin = (ms: number) => {
    ask.mockClear();
    act(() => vi.advanceTimersByTime(ms));
    return ask.mock.calls.length;
  };

  const form = renderHook(({ coin }) => useCoinBalance(coin)?.available, { initialProps: { coin: 'USDT' } });
  expect(askedWithin(1000)).toBe(1);
  expect(askedWithin(minute)).toBe(2);
  act(() => pushes.next({ balances: [{ coin: 'USDT', free: '40' }], timestamp: 2 }));
  expect(form.result.current).toBe(40);
  expect(askedWithin(1000)).toBe(0);

  // Where no line can be had, nobody tells any.
  isStreamHeard.mockReturnValue(false);
  expect(askedWithin(minute)).toBe(12);
  isStreamHeard.mockReturnValue(true);

  // Meme coins aren't told: they may have changed with the others.
  form.rerender({ coin: 'WOOF' });
  act(() => pushes.next({ balances: [{ coin: 'USDT', free: '30' }], timestamp: 3 }));
  expect(askedWithin(1000)).toBe(1);

  // What all is worth follows the prices, which nobody tells here.
  const assets = renderHook(() => useBalancesFull('en'));
  expect(askedWithin(minute)).toBeGreaterThan(11);
  assets.unmount();
  form.unmount();
  vi.useRealTimers();
});
