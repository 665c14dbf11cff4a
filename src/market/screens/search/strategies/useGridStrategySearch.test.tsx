import { act, renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useGridStrategySearch } from './useGridStrategySearch';

const pair = (base: string) => pairForTests(`${base}/USDT`, { symbolType: 'spot' });

test('the same pairs in another list are not asked for again', async () => {
  setDependenciesForTests('http://localhost');
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const { result, rerender } = renderHook(useGridStrategySearch, { initialProps: [pair('BTC')] });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expect(get).toHaveBeenCalledTimes(1);
  rerender([pair('BTC')]);
  expect(result.current.isLoading).toBe(false);
  rerender([pair('ETH')]);
  expect(result.current.isLoading).toBe(true);
  await waitFor(() => expect(get).toHaveBeenCalledTimes(2));
});

test('a list that has reached its end tells nothing new: its view would ask again, without an end', async () => {
  setDependenciesForTests('http://localhost');
  vi.spyOn(Network, 'get').mockReturnValue(of({}));
  const draw = vi.fn(useGridStrategySearch);
  const { result } = renderHook(draw, { initialProps: [pair('BTC')] });
  await waitFor(() => expect(result.current.isStrategyFilling).toBe(false));
  draw.mockClear();
  act(result.current.loadMore);
  expect(draw).not.toHaveBeenCalled();
});
