/*
 * Runs the market data hooks against a local sandbox server, from rendering to the first pushed
 * data. The tests share one global socket manager, so order books cached by one test are still
 * there in the next. That is why the depth test uses SOL, a pair that no other test here opens.
 * Checks without `waitFor` cover what a hook returns at once, those with it what arrives through
 * the socket.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CloseCode } from '@/market/quotation/CloseCode';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useFuturesIndexes } from '@/market/quotation/useFuturesIndexes';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useOrderBookData } from './useOrderBookData';
import { useTrades } from './useTrades';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // Has to come before the first render, so that the hooks connect to the sandbox.
  setDependenciesForTests(sandbox.origin);
});
afterAll(async () => {
  // The socket belongs to the global manager and outlives unmounted hooks, so it is closed here,
  // while its server still runs.
  getGlobalQuotationSocketMgr().close(CloseCode.ByPaused);
  await sandbox.close();
});

test('returns the book of the current pair while focused, and the cached one when a pair is opened again', async () => {
  const { result, rerender } = renderHook(
    (props: { base: string; focused: boolean }) =>
      useOrderBookData({ quote: 'USDT', limit: 10, tickSize: 10, ...props }),
    { initialProps: { base: 'BTC', focused: false } },
  );
  expect(result.current).toBeUndefined();
  rerender({ base: 'BTC', focused: true });
  await waitFor(() => expect(result.current?.bids).toHaveLength(10));
  expect(result.current?.bids.every(({ price }) => price % 10 === 0)).toBe(true);
  const btc = result.current;
  rerender({ base: 'ETH', focused: true });
  // Checked right after the render: levels of BTC must not appear under ETH, not even until the
  // first push.
  expect(result.current).toBeUndefined();
  // A price below 10,000 can't be that of BTC.
  await waitFor(() => expect(result.current?.asks[0]?.price).toBeLessThan(10_000));
  // No `waitFor` follows, so the book has to come from the cache, before the server can answer.
  rerender({ base: 'BTC', focused: true });
  // Within 500 dollars, as the price moves.
  expect(result.current?.bids[0]?.price).toBeCloseTo(btc?.bids[0]?.price ?? 0, -3);
});

test('requests only as many levels as the grouping needs', async () => {
  const { cache } = getGlobalQuotationSocketMgr().getOrderBookV2WebSocket();
  // Counts the ungrouped levels in the shared cache, as the hook's result shows only groups. It is
  // a function because the count changes with each push.
  const receivedLevels = () => cache.getBook('SOL', 'USDT')?.bids.length;
  const { result, rerender } = renderHook(
    (tickSize: number) =>
      useOrderBookData({ base: 'SOL', quote: 'USDT', limit: 10, tickSize, focused: true }),
    // The pair's own price step.
    { initialProps: 0.01 },
  );
  await waitFor(() => expect(result.current?.bids).toHaveLength(10));
  // One level more than displayed, as a group is complete only if another one follows.
  expect(receivedLevels()).toBe(11);
  // If 11 levels fall into two groups, `completePriceGroups` asks for 11 × 11 ÷ 2 × 1.25 levels,
  // rounded up to 76.
  rerender(0.1);
  await waitFor(() => expect(result.current?.bids).toHaveLength(10));
  // Ten groups of 0.1 span about 100 levels of 0.01. The request has a margin, but stays far below the maximum of 500.
  expect(receivedLevels()).toBeLessThan(200);
});

test('returns the latest trades, and the indexes of the given pairs in their order', async () => {
  const trades = renderHook(() =>
    useTrades({ base: 'BTC.PERP', quote: 'USDT', exchange: 'velkor.binance.swap', maxCount: 5 }),
  );
  expect(trades.result.current).toEqual([]);
  // The length stays at 5 once reached, as `mergeTrades` cuts the list to `maxCount`.
  await waitFor(() => expect(trades.result.current).toHaveLength(5));

  const index = renderHook(() => useFuturesIndex({ base: 'BTC.PERP', quote: 'USDT' }));
  await waitFor(() => expect(index.result.current?.mark_price).toBeGreaterThan(0));

  // ETH comes first, against alphabetical order, so that a sorted result would fail below.
  const pairs = ['ETH', 'BTC'].map((coin) => ({
    base: `${coin}.PERP`,
    quote: 'USDT',
    market: 'velkor.binance.swap',
  }));
  // Enabled, and updated every five seconds.
  const indexes = renderHook(() => useFuturesIndexes(pairs, true, 5000));
  // Compares the whole list, so it retries until both indexes have arrived.
  await waitFor(() =>
    expect(indexes.result.current.map(({ symbol }) => symbol)).toEqual(['ETH.PERP/USDT', 'BTC.PERP/USDT']),
  );
});
