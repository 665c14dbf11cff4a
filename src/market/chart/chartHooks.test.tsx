import { act, renderHook } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useSymbolPrice } from './candles/useSymbolPrice';
import { getSelectedBotIds, setSelectedBotIds, useSelectedBotIds } from './selectedBotIds';

beforeEach(() => setDependenciesForTests('http://sandbox'));
afterEach(() => vi.useRealTimers());

test('returns the price of the given pair and minute, and undefined if the request fails', async () => {
  const candle = { date: 60, open: 1, high: 3, low: 1, close: 2, volume: 1 };
  const get = vi.spyOn(Network, 'get').mockReturnValue(of({ history_price: [candle] }));
  const { result, rerender } = renderHook(({ base, time }) => useSymbolPrice(base, 'USDT', time), {
    initialProps: { base: 'BTC', time: undefined as number | undefined },
  });
  // Without `time`, no request is sent, and `loading` stays true.
  expect(result.current).toEqual({ value: undefined, loading: true });
  expect(get).not.toHaveBeenCalled();
  rerender({ base: 'BTC', time: 61_999 });
  expect(result.current).toEqual({ value: 2, loading: false });
  expect(get.mock.calls[0]?.[0]).toEqual({
    url: 'http://sandbox/klineHost/query_unite_candle_data',
    data: {
      base: 'BTC',
      quote: 'USDT',
      market: 'velkor.v2',
      interval: '1m',
      // The minute after the given time, in seconds.
      start: 61,
      end: 121,
      from: 'web',
    },
  });

  vi.useFakeTimers();
  get.mockReturnValue(throwError(() => ({ code: 1 })));
  rerender({ base: 'ETH', time: 61_999 });
  expect(result.current).toEqual({ value: undefined, loading: true });
  // Long enough for all retries.
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  expect(result.current).toEqual({ value: undefined, loading: false });
});

test('returns the bots selected for the current pair, and reloads stored ones on demand', () => {
  const owner = { userId: 'u1', isFuture: true };
  setSelectedBotIds('ETH', 'USDT', ['9'], owner);
  // Bots whose orders the chart shows. The hook returns their ids, a setter, and a function that reloads the stored ones.
  const { result, rerender } = renderHook(({ base }) => useSelectedBotIds(base, 'USDT', owner), {
    initialProps: { base: 'BTC' },
  });
  expect(result.current[0]).toBeUndefined();
  act(() => result.current[1](['1', '2']));
  expect([result.current[0], getSelectedBotIds('BTC', 'USDT', owner)]).toEqual([
    ['1', '2'],
    ['1', '2'],
  ]);
  rerender({ base: 'ETH' });
  expect(result.current[0]).toEqual(['9']);
  setSelectedBotIds('ETH', 'USDT', [], owner);
  act(() => result.current[2]());
  expect(result.current[0]).toEqual([]);
});
