/*
 * Runs three coin hooks on fake timers against a mocked `Network`, so that waits between retries
 * and typing pauses take no real time. Answers from `of` and `throwError` arrive synchronously,
 * which lets a test read the result right after `rerender`, while a `Subject` keeps a request open
 * until the test answers it. Each test re-renders one hook with changing input and compares its
 * requests and results.
 */
import { act, renderHook } from '@testing-library/react';
import { of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useBatchCoinEncyclopedia } from './useBatchCoinEncyclopedia';
import { useCoinEncyclopedia } from './useCoinEncyclopedia';
import { useMemeSearchFromAddress } from './useMemeSearchFromAddress';

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1');
});
afterEach(() => vi.useRealTimers());

const advance = (time: number) => act(() => vi.advanceTimersByTime(time));

test('retries up to three times, and does not return data of the previous coin', () => {
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of({ coin: 'BTC' }));
  const { result, rerender } = renderHook((props) => useCoinEncyclopedia(props), {
    initialProps: { base: 'BTC.PERP', isActive: false },
  });
  expect(get).not.toHaveBeenCalled();
  rerender({ base: 'BTC.PERP', isActive: true });
  expect(get).toHaveBeenCalledWith(expect.objectContaining({ data: { base: 'BTC' } }));
  expect(result.current).toEqual({ loading: false, data: { coin: 'BTC' } });

  // Clearing the calls made for BTC lets the count below cover ETH alone.
  get.mockClear().mockImplementation(() => throwError(() => 'no'));
  rerender({ base: 'ETH', isActive: true });
  // No data of the previous coin, and no error before the last retry. `loading` of this hook is always false.
  expect(result.current).toEqual({ loading: false });
  // Long enough to outlast the waits between attempts. The spy counts calls of `Network.get`, so
  // each retry has to build a new request.
  advance(minute);
  // The first attempt and three retries.
  expect(get).toHaveBeenCalledTimes(4);
  expect(result.current).toEqual({ loading: false, error: 'no' });
});

test('does not repeat a request for the same coins, and cancels it when the coins change', () => {
  // The first subject never emits, so the hook is still loading when the coins change.
  const responses = [new Subject<unknown>(), new Subject<unknown>()];
  const post = vi.spyOn(Network, 'post');
  for (const response of responses) post.mockReturnValueOnce(response);
  const { result, rerender, unmount } = renderHook((baseList) => useBatchCoinEncyclopedia({ baseList }), {
    initialProps: ['ETH', 'BTC'],
  });
  // The same coins: a perpetual counts as its base coin, and empty codes are ignored.
  rerender(['BTC.PERP', 'ETH', '']);
  expect(post).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ data: { base_list: ['BTC', 'ETH'] } }),
  );
  expect(result.current).toEqual({ loading: true, data: [] });

  rerender(['SOL']);
  // A subject is no longer observed once its subscriber has left, which shows the cancelled
  // request.
  expect(responses[0]?.observed).toBe(false);
  act(() => responses[1]?.next([{ coin: 'SOL' }]));
  expect(result.current).toEqual({ loading: false, data: [{ coin: 'SOL' }] });
  rerender([]);
  expect(result.current).toEqual({ loading: false, data: [] });
  unmount();
  expect(responses[1]?.observed).toBe(false);
});

test('searches for an address once it is long enough, and typing has paused', () => {
  // Both have the minimum length of 20 characters. The initial input is one character shorter.
  const [first, second] = ['1', '2'].map((end) => '0x'.padEnd(19, '0') + end);
  const meme = { base: 'X', quote: 'USDT', contract_address: second };
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of({ items: [meme] }));
  const { result, rerender } = renderHook((address) => useMemeSearchFromAddress({ address }), {
    initialProps: first?.slice(1) ?? '',
  });
  // Twice the typing pause of 500 ms, so only the short length can be what holds the request back.
  advance(1000);
  expect(get).not.toHaveBeenCalled();
  expect(result.current).toEqual({ loading: false });

  rerender(first ?? '');
  advance(400);
  // Restarts the pause: 899 ms after the first address, but 499 ms after this one, nothing has
  // been requested. One more millisecond sends a single request, for the second address.
  rerender(second ?? '');
  advance(499);
  expect(result.current.loading).toBe(true);
  expect(get).not.toHaveBeenCalled();
  advance(1);
  expect(get).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ data: { contract_address: second } }),
  );
  expect(result.current).toEqual({ loading: false, data: [meme] });

  get.mockImplementation(() => throwError(() => 'no'));
  // The found coin disappears as soon as the address changes, before the new request starts.
  rerender(`${second}3`);
  expect(result.current).toEqual({ loading: true });
  advance(500);
  // A partial match, because the result also carries `refetch` here.
  expect(result.current).toMatchObject({ loading: false, error: 'no' });
  act(() => result.current.refetch?.());
  expect(result.current).toEqual({ loading: true });
});
