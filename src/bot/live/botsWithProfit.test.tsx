/*
 * Follows one card's profit from pushed prices to the rendered value, with fake timers in place of
 * real frames. The bot's record and the prices go into the shared stores, and the hook reads both.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { botOrders } from './botOrders';
import { useBotWithProfit } from './botsWithProfit';

/**
 * Read through a function at each render, so a test changes it and then calls `rerender`.
 */
let isVisible = true;
beforeEach(() => {
  vi.useFakeTimers();
  isVisible = true;
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9', { usePageActive: () => isVisible });
});
afterEach(() => vi.useRealTimers());

/** Waits for the next frame, in which cards render new prices. */
const frame = () => act(() => vi.advanceTimersByTimeAsync(50));
const push = (prices: Record<string, number>) =>
  getTickerSocket().handleTickerData(
    // `WireTicker` explains the field names.
    Object.entries(prices).map(([b, p]) => ({ e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0 })),
  );

test('renders a card once for several new prices, not while it is hidden, and clears it after a change of user', async () => {
  // 1 BTC and 1 ETH, bought for 100 USDT.
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, current_base_amount: 1 }));
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'smart_rebalance',
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { total_invest: 100, current_quote_amount: 0, portfolio },
  });
  if (bot) botOrders.put([bot]);
  push({ BTC: 100, ETH: 10 });
  let renderCount = 0;
  const { result, rerender } = renderHook(() => {
    renderCount += 1;
    return useBotWithProfit('1')?.exchangeSROrder?.totalProfit;
  });
  // The coins are worth 100 + 10 = 110 USDT, less the 100 invested.
  expect(result.current).toBe(10);
  renderCount = 0;
  push({ BTC: 110, ETH: 20 });
  await frame();
  // Both prices changed, yet there is one render: 110 + 20 - 100 = 30.
  expect([renderCount, result.current]).toEqual([1, 30]);
  isVisible = false;
  rerender();
  renderCount = 0;
  push({ BTC: 120 });
  await frame();
  expect(renderCount).toBe(0);
  isVisible = true;
  rerender();
  // No frame has passed since the page came back: rendering itself reads the latest prices, 120 +
  // 20 - 100 = 40.
  expect(result.current).toBe(40);
  notifyUserChange();
  await frame();
  // The change of user empties the bot store, so there is no bot left to calculate a profit for.
  expect(result.current).toBeUndefined();
});
