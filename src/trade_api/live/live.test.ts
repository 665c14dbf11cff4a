/*
 * Checks how pushed changes reach known bots, first in the plain merge and then through the shared
 * store with its readers.
 */
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '../orders/convertToExchangeOrder';
import type { ExchangeOrder } from '../orders/ExchangeOrder';
import { botOrders } from './botOrders';
import { merge } from './mergeRecord';

test('a push changes what it carries: lists are as long as its own, null clears, the rest stays', () => {
  // The fresh list has one element, so ETH goes, while the first coin is merged by position and
  // keeps its base.
  const known = { a: 1, b: { x: 1, y: 2 }, coins: [{ base: 'BTC', n: 1 }, { base: 'ETH' }], gone: 5 };
  expect(merge(known, { b: { y: 3 }, coins: [{ n: 2 }], gone: null })).toEqual({
    a: 1,
    b: { x: 1, y: 3 },
    coins: [{ base: 'BTC', n: 2 }],
    gone: null,
  });
  // The merge copies each level it changes, so the record passed in keeps its old value.
  expect(known.b.y).toBe(2);
});

const bot = (id: string, data: object) =>
  convertToExchangeOrder({
    hm_order_id: id,
    hm_order_type: 'gridV4',
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { status: 'running', ...data },
  }) as ExchangeOrder;

test('a pushed bot keeps what the push leaves out, and only its own readers hear of it', () => {
  // Stored before anyone follows, so the counts below come from the push alone.
  botOrders.put([bot('1', { top: '9', grid_profit: '1' }), bot('2', {})]);
  const [first, second] = [vi.fn(), vi.fn()];
  const stops = [botOrders.follow('1', first), botOrders.follow('2', second)];
  // This push has no top: the 9 expected below can only come from the stored bot.
  botOrders.apply(bot('1', { grid_profit: '2' }));
  expect(botOrders.get('1')?.exchangeGridV4Order).toMatchObject({ high: 9, gridProfitOriginal: 2 });
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 0]);
  for (const stop of stops) stop();
});
