/*
 * Tests the hooks for the total market capitalization and for the list of coins against a local
 * sandbox server. All tests share that server, so `beforeEach` points the requests back to it
 * after a test has sent them to an address where they fail. What a hook showed before a failure
 * must stay.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/base/store/LocalStorage';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import useCmcInfo from './useCmcInfo';
import { coinCaps, useCoinCapListData } from './useCoinCapListData';

const storageKey = 'KEY_CMC_CACHE';
/**
 * The total of 7 marks the stored value: a larger one can only come from the server.
 */
const stored = { total_market_cap: 7, change_24h: 0 };

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());
beforeEach(() => setDependenciesForTests(sandbox.origin));

test('shows the stored total until a new one is loaded, which is fresh for five minutes', async () => {
  LocalStorage.setObject(storageKey, stored);
  const start = Date.now();
  // Freezes `Date.now` alone, so that the test sets the age of the data exactly. Timers keep
  // running, which `waitFor` and the pause below need.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(start);
  const { result, rerender } = renderHook(({ active }) => useCmcInfo(active), {
    initialProps: { active: false },
  });
  expect(result.current).toEqual(stored);
  rerender({ active: true });
  await waitFor(() => expect(Number(result.current?.total_market_cap)).toBeGreaterThan(7));
  const first = result.current;
  let storedInfo: unknown;
  LocalStorage.getObject(storageKey).subscribe((value) => {
    storedInfo = value;
  });
  expect(storedInfo).toEqual(first);

  // Turning the hook off and on makes the query check again whether its data is stale, at the time
  // set in between.
  const activateAt = (time: number) => {
    rerender({ active: false });
    clock.mockReturnValue(time);
    rerender({ active: true });
  };
  // Five minutes are 300,000 ms. One millisecond less must keep the same object, and the full span
  // must bring a new one.
  activateAt(start + 299_999);
  // An absent request can't be awaited, so this gives an unwanted one 100 ms to replace the
  // result.
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(result.current).toBe(first);
  activateAt(start + 300_000);
  await waitFor(() => expect(result.current).not.toBe(first));
});

test('keeps the stored total if the request fails', async () => {
  LocalStorage.setObject(storageKey, stored);
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const { result } = renderHook(() => useCmcInfo(true));
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(result.current).toEqual(stored);
});

test('returns the requested number of coins by market value, and keeps the list after a failure', async () => {
  const start = Date.now();
  const { result, rerender } = renderHook(({ active, limit }) => useCoinCapListData(active, limit), {
    initialProps: { active: true, limit: 3 },
  });
  // Whether it is loading, whether it is fetching, the list, and the time of its update.
  expect(result.current).toEqual([true, true, [], undefined]);
  await waitFor(() => expect(result.current[0]).toBe(false));
  const [, fetching, list, updatedAt] = result.current;
  expect(updatedAt).toBeGreaterThanOrEqual(start);
  expect(fetching).toBe(false);
  expect(list.map(({ coin }) => coin)).toEqual(['BTC', 'ETH', 'SOL']);

  setDependenciesForTests('http://127.0.0.1:9');
  rerender({ active: true, limit: 4 });
  // A limit of 4 is a new query without data, but the list for 3 is still shown: it's fetching,
  // not loading.
  expect(result.current).toEqual([false, true, list, updatedAt]);
  await waitFor(() => expect(result.current).toEqual([false, false, list, updatedAt]));
});

test('updates the time of the list when a refresh returns the same coins', async () => {
  // Stops the clock of the sandbox, and with it the prices.
  sandbox.clock.set(sandbox.clock.now(), true);
  const { result } = renderHook(() => useCoinCapListData(true, 2));
  await waitFor(() => expect(result.current[2]).toHaveLength(2));
  const [, , list, updatedAt = 0] = result.current;
  // With the prices stopped, the coins are equal after the refresh, so the time is all that can
  // differ.
  vi.spyOn(Date, 'now').mockReturnValue(updatedAt + 60_000);
  await act(() => queries.refresh(coinCaps));
  await waitFor(() => expect(result.current).toEqual([false, false, list, updatedAt + 60_000]));
});

test('returns an empty list if the first request fails', async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  const { result } = renderHook(() => useCoinCapListData(true, 3));
  // Loading must end after a failure too, or the list would seem to load forever.
  await waitFor(() => expect(result.current).toEqual([false, false, [], undefined]));
});
