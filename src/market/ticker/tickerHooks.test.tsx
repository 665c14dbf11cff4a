import { act, renderHook } from '@testing-library/react';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { spotSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { CloseCode } from '@/market/quotation/CloseCode';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { useFiatPrice } from '@/market/spare/useFiatPrice';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { useAllTicker } from './useAllTicker';
import { useTicker } from './useTicker';
import { useTickerBatch } from './useTickerBatch';

const manager = () => getGlobalQuotationSocketMgr();
const push = (prices: Record<string, number>) =>
  manager()
    .getTickerWebSocket()
    .handleTickerData(
      Object.entries(prices).map(([b, p]) => ({ e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0 })),
    );
const frames = (ms = 50) => act(() => vi.advanceTimersByTimeAsync(ms));
const subscribed = () =>
  JSON.parse(manager().latestSubParamMap.get(SubscribeEventType.ticker) ?? '{"data":[]}').data.map(
    ({ base }: { base: string }) => base,
  );

beforeAll(() => {
  vi.useFakeTimers();
});
afterAll(() => {
  vi.useRealTimers();
});
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  manager().close(CloseCode.ByPaused);
});

test('a view shows what is known at once, then each change of its own pair once a frame', async () => {
  push({ BTC: 1 });
  const drawn: (number | undefined)[] = [];
  const { rerender, result, unmount } = renderHook(
    ({ base, isActive }) => {
      const ticker = useTicker({ base, quote: 'USDT', isActive });
      drawn.push(ticker?.latest);
      return ticker;
    },
    { initialProps: { base: 'BTC', isActive: true } },
  );
  await frames();
  expect(drawn).toEqual([1]);
  expect(subscribed()).toEqual(['BTC']);
  push({ BTC: 2 });
  push({ BTC: 3, ETH: 7 });
  push({ ETH: 8 });
  await frames();
  expect(drawn).toEqual([1, 3]);

  rerender({ base: 'ETH', isActive: true });
  expect(result.current?.latest).toBe(8);
  rerender({ base: 'ETH', isActive: false });
  push({ ETH: 9 });
  await frames();
  expect(result.current?.latest).toBe(8);
  expect(subscribed()).toEqual([]);
  unmount();
});

test('a slower view waits for its interval, though not for its first price', async () => {
  const { result, unmount } = renderHook(() => useTicker({ base: 'SLOW', quote: 'USDT', interval: 300 }));
  expect(result.current).toBeUndefined();
  push({ SLOW: 1 });
  await frames();
  expect(result.current?.latest).toBe(1);
  push({ SLOW: 2 });
  await frames(200);
  push({ SLOW: 3 });
  await frames(40);
  expect(result.current?.latest).toBe(1);
  await frames(100);
  expect(result.current?.latest).toBe(3);
  unmount();
});

test('a lone slow view is drawn once an interval, however many changes there are', async () => {
  push({ LONE: 0 });
  const drawn: (number | undefined)[] = [];
  const { unmount } = renderHook(() => {
    drawn.push(useTicker({ base: 'LONE', quote: 'USDT', interval: 1000 })?.latest);
  });
  for (let price = 1; price <= 20; price += 1) {
    await frames(200);
    push({ LONE: price });
  }
  expect(drawn).toEqual([0, 5, 10, 15]);
  unmount();
});

test('a view that wants one price gets no other', async () => {
  const { result, unmount } = renderHook(() => useTicker({ base: 'ONCE', quote: 'USDT', onlyOnce: true }));
  await frames();
  expect(subscribed()).toEqual(['ONCE']);
  push({ ONCE: 1 });
  await frames();
  push({ ONCE: 2 });
  await frames();
  expect(result.current?.latest).toBe(1);
  expect(subscribed()).toEqual([]);
  unmount();
});

test('several pairs, and the whole market', async () => {
  let draws = 0;
  const batch = renderHook(() => {
    draws += 1;
    return useTickerBatch({
      symbols: [
        { base: 'B1', quote: 'USDT' },
        { base: 'B2', quote: 'USDT' },
      ],
    });
  });
  const all = renderHook(() => useAllTicker({ isActive: true, interval: 0 }));
  push({ B2: 2 });
  push({ B1: 1, B3: 3 });
  await frames();
  expect([...batch.result.current].map(([symbol, { latest }]) => [symbol, latest])).toEqual([
    ['B1/USDT', 1],
    ['B2/USDT', 2],
  ]);
  expect(all.result.current.get('B3/USDT')?.latest).toBe(3);
  const before = draws;
  push({ B3: 4 });
  await frames();
  expect(draws).toBe(before);
  expect(all.result.current.get('B3/USDT')?.latest).toBe(4);
  batch.unmount();
  all.unmount();
});

const catalogue = (...symbols: string[]) =>
  new Map(
    spotSymbolFormatter
      .format(
        symbols.map((symbol) => {
          const [base = '', quote = ''] = symbol.split('/');
          return { symbol, base, quote, price_precision: 2, amount_precision: 2, cost_precision: 2 };
        }),
      )
      .map((symbol) => [symbol.symbol, symbol]),
  );

test('what a coin is worth in dollars', async () => {
  push({ FIAT: 5 });
  const empty = catalogue();
  const full = catalogue('FIAT/BTC', 'NEW/EUR');
  const { result, rerender, unmount } = renderHook(
    ({ coin, symbolMap, enabled }) => useFiatPrice(coin, symbolMap, enabled),
    { initialProps: { coin: 'BUSD', symbolMap: empty, enabled: false } },
  );
  expect(result.current).toBeUndefined();
  rerender({ coin: 'BUSD', symbolMap: empty, enabled: true });
  expect(result.current).toBe(1);
  rerender({ coin: 'NEW', symbolMap: empty, enabled: true });
  expect(result.current).toBeNull();
  rerender({ coin: 'NEW', symbolMap: full, enabled: true });
  expect(result.current).toBeUndefined();
  await frames();
  expect(subscribed()).toEqual(['NEW']);
  push({ NEW: 6 });
  await frames();
  expect(result.current).toBe(6);
  rerender({ coin: 'FIAT', symbolMap: full, enabled: true });
  await frames();
  expect(result.current).toBe(5);
  // What was known may be from an earlier run: the next price counts.
  push({ FIAT: 7 });
  await frames();
  push({ FIAT: 8 });
  await frames();
  expect([result.current, subscribed()]).toEqual([7, []]);
  rerender({ coin: 'FIAT', symbolMap: full, enabled: false });
  expect(result.current).toBe(7);
  unmount();
});
