import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, lastValueFrom, of, throwError, toArray } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { cleanRequestCache, useBaseRequest } from '@/network/spare/requests';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { EXPIRED_TYPE, getDataWithCache } from './getDataWithCache';
import { requestQueryCache, requestWithCache } from './requestWithCache';

beforeEach(() => localStorage.clear());

test('data of a trading key: the known value first, then always the fresh one', async () => {
  let rate = 1;
  const request = {
    keyId: 'key',
    dataKey: 'fee',
    expireTime: EXPIRED_TYPE.NEVER,
    refresh: () => of(rate),
  };
  expect(await lastValueFrom(getDataWithCache(request).pipe(toArray()))).toEqual([1]);
  rate = 2;
  expect(await lastValueFrom(getDataWithCache(request).pipe(toArray()))).toEqual([1, 2]);
});

test('the last answer is handed over first, and stays when the next request fails', async () => {
  const onCached = vi.fn();
  await lastValueFrom(requestWithCache('coins', onCached, of(['BTC'])));
  expect(onCached).not.toHaveBeenCalled();
  const failing = requestWithCache(
    'coins',
    onCached,
    throwError(() => 'offline'),
  );
  await expect(lastValueFrom(failing)).rejects.toBe('offline');
  expect(onCached).toHaveBeenCalledExactlyOnceWith(['BTC']);
  expect(await firstValueFrom(requestQueryCache('coins'))).toEqual(['BTC']);
  cleanRequestCache('coins');
  expect(await firstValueFrom(requestQueryCache('coins'))).toBeUndefined();
});

test('a damaged cached text counts as none, and the request still runs', async () => {
  keyValueStore.set('local/coins', '{"data":[');
  const onCached = vi.fn();
  expect(await lastValueFrom(requestWithCache('coins', onCached, of(1)))).toBe(1);
  expect(onCached).not.toHaveBeenCalled();
});

test('a view asks again when its parameters change or it wants to, and not while it is held back', async () => {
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
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(requestApi).not.toHaveBeenCalled();
  expect(result.current.loading).toBe(false);
  rerender({ coin: 'BTC', shouldRequest: true });
  await waitFor(() => expect(result.current).toMatchObject({ result: 'BTC price', loading: false }));
  rerender({ coin: 'ETH', shouldRequest: true });
  await waitFor(() => expect(result.current.result).toBe('ETH price'));
  act(() => result.current.refresh());
  await waitFor(() => expect(onSuccess.mock.calls).toEqual([['BTC price'], ['ETH price'], ['ETH price']]));
});

test('a view hears once why its request failed', async () => {
  const onError = vi.fn();
  const requestApi = () => throwError(() => 'refused');
  const { result } = renderHook(() => useBaseRequest({ requestApi, requestParams: {}, onError }));
  await waitFor(() => expect(result.current).toMatchObject({ error: 'refused', loading: false }));
  expect(onError).toHaveBeenCalledExactlyOnceWith('refused');
});
