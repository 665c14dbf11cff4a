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

const pass = (time: number) => act(() => vi.advanceTimersByTime(time));

test('a coin is told of with up to three more tries, and never with the story of another', () => {
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of({ coin: 'BTC' }));
  const { result, rerender } = renderHook((props) => useCoinEncyclopedia(props), {
    initialProps: { base: 'BTC.PERP', isActive: false },
  });
  expect(get).not.toHaveBeenCalled();
  rerender({ base: 'BTC.PERP', isActive: true });
  expect(get).toHaveBeenCalledWith(expect.objectContaining({ data: { base: 'BTC' } }));
  expect(result.current).toEqual({ loading: false, data: { coin: 'BTC' } });

  get.mockClear().mockImplementation(() => throwError(() => 'no'));
  rerender({ base: 'ETH', isActive: true });
  expect(result.current).toEqual({ loading: false });
  pass(minute);
  expect(get).toHaveBeenCalledTimes(4);
  expect(result.current).toEqual({ loading: false, error: 'no' });
});

test('the same coins are asked for once, and a new list ends the older request', () => {
  const replies = [new Subject<unknown>(), new Subject<unknown>()];
  const post = vi.spyOn(Network, 'post');
  for (const reply of replies) post.mockReturnValueOnce(reply);
  const { result, rerender, unmount } = renderHook((baseList) => useBatchCoinEncyclopedia({ baseList }), {
    initialProps: ['ETH', 'BTC'],
  });
  rerender(['BTC.PERP', 'ETH', '']);
  expect(post).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ data: { base_list: ['BTC', 'ETH'] } }),
  );
  expect(result.current).toEqual({ loading: true, data: [] });

  rerender(['SOL']);
  expect(replies[0]?.observed).toBe(false);
  act(() => replies[1]?.next([{ coin: 'SOL' }]));
  expect(result.current).toEqual({ loading: false, data: [{ coin: 'SOL' }] });
  rerender([]);
  expect(result.current).toEqual({ loading: false, data: [] });
  unmount();
  expect(replies[1]?.observed).toBe(false);
});

test('an address is searched when it is long enough and typing has paused', () => {
  const [first, second] = ['1', '2'].map((end) => '0x'.padEnd(19, '0') + end);
  const meme = { base: 'X', quote: 'USDT', contract_address: second };
  const get = vi.spyOn(Network, 'get').mockImplementation(() => of({ items: [meme] }));
  const { result, rerender } = renderHook((address) => useMemeSearchFromAddress({ address }), {
    initialProps: first?.slice(1) ?? '',
  });
  pass(1000);
  expect(get).not.toHaveBeenCalled();
  expect(result.current).toEqual({ loading: false });

  rerender(first ?? '');
  pass(400);
  rerender(second ?? '');
  pass(499);
  expect(result.current.loading).toBe(true);
  expect(get).not.toHaveBeenCalled();
  pass(1);
  expect(get).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ data: { contract_address: second } }),
  );
  expect(result.current).toEqual({ loading: false, data: [meme] });

  get.mockImplementation(() => throwError(() => 'no'));
  rerender(`${second}3`);
  expect(result.current).toEqual({ loading: true });
  pass(500);
  expect(result.current).toEqual({ loading: false, error: 'no' });
});
