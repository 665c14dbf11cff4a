/*
 * Tests the price hooks by rendering them against the one global socket manager. Prices are handed
 * straight to the ticker socket's handler with `push`, and fake timers stand still until `advance`
 * moves them, so each test decides which pushes fall into the same frame or interval. What the
 * hooks have subscribed to is read back with `subscribed`. As the tests share the manager, each
 * uses coins of its own, so that a price cached by one can't appear as the first price in another.
 */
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
/** Receives prices by coin. `WireTicker` explains the short field names. */
const push = (prices: Record<string, number>) =>
  manager()
    .getTickerWebSocket()
    .handleTickerData(
      Object.entries(prices).map(([b, p]) => ({ e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0 })),
    );
/** By default, longer than a frame. */
const advance = (ms = 50) => act(() => vi.advanceTimersByTimeAsync(ms));
/**
 * Coins in the latest ticker subscription. If none was recorded, the fallback yields an empty list
 * instead of a parse error.
 */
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
  // Prices only come from `push`, not from a connection.
  manager().close(CloseCode.ByPaused);
});

test('shows the cached ticker immediately, then changes of this pair at most once per frame', async () => {
  push({ BTC: 1 });
  const renderedPrices: (number | undefined)[] = [];
  const { rerender, result, unmount } = renderHook(
    ({ base, isActive }) => {
      const ticker = useTicker({ base, quote: 'USDT', isActive });
      renderedPrices.push(ticker?.latest);
      return ticker;
    },
    { initialProps: { base: 'BTC', isActive: true } },
  );
  await advance();
  // One render only: the cached price is there from the start, and subscribing doesn't render
  // again.
  expect(renderedPrices).toEqual([1]);
  expect(subscribed()).toEqual(['BTC']);
  // All three pushes fall into one frame. BTC is 3 when it ends, so 2 is never rendered, and the
  // changes of ETH add no render.
  push({ BTC: 2 });
  push({ BTC: 3, ETH: 7 });
  push({ ETH: 8 });
  await advance();
  expect(renderedPrices).toEqual([1, 3]);

  rerender({ base: 'ETH', isActive: true });
  // No time passes before this check. 8 arrived while the hook followed BTC, and is returned as
  // soon as the pair is switched.
  expect(result.current?.latest).toBe(8);
  rerender({ base: 'ETH', isActive: false });
  // An inactive hook keeps its last ticker, so 9 isn't shown.
  push({ ETH: 9 });
  await advance();
  expect(result.current?.latest).toBe(8);
  expect(subscribed()).toEqual([]);
  unmount();
});

test('with an interval, the first price is shown immediately, and later ones with a delay', async () => {
  const { result, unmount } = renderHook(() => useTicker({ base: 'SLOW', quote: 'USDT', interval: 300 }));
  expect(result.current).toBeUndefined();
  push({ SLOW: 1 });
  await advance();
  expect(result.current?.latest).toBe(1);
  // Starts the 300 ms. The push of 3 after 200 ms doesn't restart them: at 240 ms the hook still
  // returns 1, and at 340 ms it returns 3, having skipped 2. A restarted timer would end only at
  // 500 ms.
  push({ SLOW: 2 });
  await advance(200);
  push({ SLOW: 3 });
  await advance(40);
  expect(result.current?.latest).toBe(1);
  await advance(100);
  expect(result.current?.latest).toBe(3);
  unmount();
});

test('renders once per interval, however many changes there are', async () => {
  push({ LONE: 0 });
  const renderedPrices: (number | undefined)[] = [];
  const { unmount } = renderHook(() => {
    renderedPrices.push(useTicker({ base: 'LONE', quote: 'USDT', interval: 1000 })?.latest);
  });
  // Price n is pushed at n × 200 ms. The push of 1 starts an interval that ends at 1200 ms, just
  // before 6 is pushed, so 5 is rendered. The push of 6 starts the next one, which ends at 2200 ms
  // with 10, and the push of 11 one that ends at 3200 ms with 15. The interval begun by 16 would
  // end at 4200 ms, after the loop.
  for (let price = 1; price <= 20; price += 1) {
    await advance(200);
    push({ LONE: price });
  }
  // Five prices arrive per interval, and the last interval hasn't ended.
  expect(renderedPrices).toEqual([0, 5, 10, 15]);
  unmount();
});

test('`onlyOnce` unsubscribes after the first price', async () => {
  const { result, unmount } = renderHook(() => useTicker({ base: 'ONCE', quote: 'USDT', onlyOnce: true }));
  await advance();
  expect(subscribed()).toEqual(['ONCE']);
  push({ ONCE: 1 });
  await advance();
  // Arrives after the hook has unsubscribed, so the result stays 1.
  push({ ONCE: 2 });
  await advance();
  expect(result.current?.latest).toBe(1);
  expect(subscribed()).toEqual([]);
  unmount();
});

test('returns the tickers of several pairs, and of the whole exchange', async () => {
  let renderCount = 0;
  const batch = renderHook(() => {
    renderCount += 1;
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
  await advance();
  // B2 was pushed first, but the map follows the order of `symbols`.
  expect([...batch.result.current].map(([symbol, { latest }]) => [symbol, latest])).toEqual([
    ['B1/USDT', 1],
    ['B2/USDT', 2],
  ]);
  expect(all.result.current.get('B3/USDT')?.latest).toBe(3);
  // Prices of other pairs don't render the batch again.
  const before = renderCount;
  push({ B3: 4 });
  await advance();
  expect(renderCount).toBe(before);
  expect(all.result.current.get('B3/USDT')?.latest).toBe(4);
  batch.unmount();
  all.unmount();
});

/** Only decides which coins are known. Their prices are always those in USDT. */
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

test('returns the price of a coin in US dollars', async () => {
  push({ FIAT: 5 });
  const empty = catalogue();
  const full = catalogue('FIAT/BTC', 'NEW/EUR');
  const { result, rerender, unmount } = renderHook(
    ({ coin, symbolMap, enabled }) => useFiatPrice(coin, symbolMap, enabled),
    { initialProps: { coin: 'BUSD', symbolMap: empty, enabled: false } },
  );
  expect(result.current).toBeUndefined();
  // The catalogue is still empty, so the price of 1 doesn't depend on it.
  rerender({ coin: 'BUSD', symbolMap: empty, enabled: true });
  // Stablecoins need no ticker.
  expect(result.current).toBe(1);
  rerender({ coin: 'NEW', symbolMap: empty, enabled: true });
  // The catalogue lacks the coin.
  expect(result.current).toBeNull();
  rerender({ coin: 'NEW', symbolMap: full, enabled: true });
  // Undefined while the price is loading.
  expect(result.current).toBeUndefined();
  await advance();
  expect(subscribed()).toEqual(['NEW']);
  push({ NEW: 6 });
  await advance();
  expect(result.current).toBe(6);
  rerender({ coin: 'FIAT', symbolMap: full, enabled: true });
  await advance();
  expect(result.current).toBe(5);
  // The cached price may be outdated, so the next one replaces it. Later ones are ignored.
  push({ FIAT: 7 });
  await advance();
  push({ FIAT: 8 });
  await advance();
  expect([result.current, subscribed()]).toEqual([7, []]);
  // Disabling keeps the last price. At the start, the disabled hook had none to keep.
  rerender({ coin: 'FIAT', symbolMap: full, enabled: false });
  expect(result.current).toBe(7);
  unmount();
});
