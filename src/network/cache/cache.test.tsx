/*
 * Tests the request caches and `useBaseRequest` with observables that answer at once or fail, so
 * no server is needed. The cache tests run the same key twice, because only the second run can
 * find what the first one stored. The hook tests render `useBaseRequest` alone and wait for its
 * state to settle.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, lastValueFrom, of, throwError, toArray } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { cleanRequestCache, useBaseRequest } from '@/network/spare/requests';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { EXPIRED_TYPE, getDataWithCache } from './getDataWithCache';
import { requestQueryCache, requestWithCache } from './requestWithCache';

// The tests of stored responses share the key `coins`, so leftovers must not reach the next test.
// This doesn't empty the in-memory map of `getDataWithCache`, which only the first test uses.
beforeEach(() => localStorage.clear());

test('emits the cached data first, and then the current data', async () => {
  let rate = 1;
  const request = {
    keyId: 'key',
    dataKey: 'fee',
    expireTime: EXPIRED_TYPE.NEVER,
    // Reads `rate` when the request is sent, so the second run answers 2 while the map still holds
    // 1.
    refresh: () => of(rate),
  };
  expect(await lastValueFrom(getDataWithCache(request).pipe(toArray()))).toEqual([1]);
  rate = 2;
  // The request is sent again, although the cached value never expires.
  expect(await lastValueFrom(getDataWithCache(request).pipe(toArray()))).toEqual([1, 2]);
});

test('returns the last response first, and keeps it if the next request fails', async () => {
  const onCached = vi.fn();
  await lastValueFrom(requestWithCache('coins', onCached, of(['BTC'])));
  expect(onCached).not.toHaveBeenCalled();
  const failing = requestWithCache(
    'coins',
    onCached,
    throwError(() => 'offline'),
  );
  // The error skips the `tap` that stores responses, so `['BTC']` remains.
  await expect(lastValueFrom(failing)).rejects.toBe('offline');
  expect(onCached).toHaveBeenCalledExactlyOnceWith(['BTC']);
  expect(await firstValueFrom(requestQueryCache('coins'))).toEqual(['BTC']);
  cleanRequestCache('coins');
  expect(await firstValueFrom(requestQueryCache('coins'))).toBeUndefined();
});

test('ignores invalid cached data, and still sends the request', async () => {
  // The stored response of "coins" is cut off.
  keyValueStore.set('local/coins', '{"data":[');
  const onCached = vi.fn();
  expect(await lastValueFrom(requestWithCache('coins', onCached, of(1)))).toBe(1);
  expect(onCached).not.toHaveBeenCalled();
});

test('requests again after new parameters and `refresh`, but not while `shouldRequest` is false', async () => {
  const requestApi = vi.fn((coin: string) => of(`${coin} price`));
  const onSuccess = vi.fn();
  const { result, rerender } = renderHook(
    (props: { coin: string; shouldRequest: boolean }) =>
      useBaseRequest({
        requestApi,
        requestParams: props.coin,
        shouldRequest: props.shouldRequest,
        onSuccess,
      }),
    { initialProps: { coin: 'BTC', shouldRequest: false } },
  );
  // A request that must not happen can't be waited for, so this gives a wrongly scheduled one time
  // to run.
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(requestApi).not.toHaveBeenCalled();
  expect(result.current.loading).toBe(false);
  rerender({ coin: 'BTC', shouldRequest: true });
  await waitFor(() => expect(result.current).toMatchObject({ result: 'BTC price', loading: false }));
  rerender({ coin: 'ETH', shouldRequest: true });
  await waitFor(() => expect(result.current.result).toBe('ETH price'));
  act(() => result.current.refresh());
  // Checks the calls, as `result` is "ETH price" both before and after `refresh`.
  await waitFor(() => expect(onSuccess.mock.calls).toEqual([['BTC price'], ['ETH price'], ['ETH price']]));
});

test('reports an error once', async () => {
  const onError = vi.fn();
  const requestApi = () => throwError(() => 'rejected');
  // `{}` is a new object in each render, so comparing parameters by identity would send the
  // request again.
  const { result } = renderHook(() => useBaseRequest({ requestApi, requestParams: {}, onError }));
  await waitFor(() => expect(result.current).toMatchObject({ error: 'rejected', loading: false }));
  expect(onError).toHaveBeenCalledExactlyOnceWith('rejected');
});
