/*
 * Tests how the hook reacts to new lists, to the end of a list and to failures. `Network.get` is
 * replaced in each test, so the number of its calls shows whether a search was started or
 * repeated. Requests start after a pause, which is why most results are awaited.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useGridStrategySearch } from './useGridStrategySearch';

const pair = (base: string) => pairForTests(`${base}/USDT`, { symbolType: 'spot' });

test('does not repeat the request if a new list contains the same pairs', async () => {
  setDependenciesForTests('http://localhost');
  // The response contains no strategies.
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const { result, rerender } = renderHook(useGridStrategySearch, { initialProps: [pair('BTC')] });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expect(get).toHaveBeenCalledTimes(1);
  // A new array with a new pair object, but the same symbol. The search must not depend on object
  // identity.
  rerender([pair('BTC')]);
  expect(result.current.isLoading).toBe(false);
  rerender([pair('ETH')]);
  // Checked without waiting: the state for the new pair has to be there right after the render.
  expect(result.current.isLoading).toBe(true);
  await waitFor(() => expect(get).toHaveBeenCalledTimes(2));
});

test('`loadMore` at the end of the list does not trigger a render, which would call it again', async () => {
  setDependenciesForTests('http://localhost');
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  // `renderHook` calls the hook once per render, so the calls of this wrapper count the renders.
  const hook = vi.fn(useGridStrategySearch);
  const { result } = renderHook(hook, { initialProps: [pair('BTC')] });
  // The first response was empty, so there is nothing more to load.
  await waitFor(() => expect(result.current.isStrategyFilling).toBe(false));
  hook.mockClear();
  // `act` applies pending state updates before it returns, so a render caused by `loadMore` would
  // already be counted.
  act(result.current.loadMore);
  expect(hook).not.toHaveBeenCalled();
});

test('offers to repeat a failed search, instead of finding nothing', async () => {
  setDependenciesForTests('http://localhost');
  const get = vi.spyOn(Network, 'get').mockReturnValue(throwError(() => 'offline'));
  const { result } = renderHook(useGridStrategySearch, { initialProps: [pair('BTC')] });
  await waitFor(() => expect(result.current.strategyFailure?.error).toBe('offline'));
  // Must precede the retry, which would otherwise fail again.
  get.mockReturnValue(of({}));
  act(() => result.current.strategyFailure?.onRetry());
  // One call is the failed request, the other its repetition.
  await waitFor(() => expect(get).toHaveBeenCalledTimes(2));
  await waitFor(() => expect(result.current).toMatchObject({ isLoading: false, strategyFailure: undefined }));
});
