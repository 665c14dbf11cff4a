/*
 * Checks how `botOrders` combines lists of bots, push messages and delayed responses, and how
 * `botWithProfit` values its bots at live prices. Records are stored with `put` or `storeFrom`,
 * changed with `apply`, and then read back, while mock listeners count the notifications. Prices
 * come in through the ticker socket, the same way for all tests that need a profit. The tests
 * share one `botOrders`, so each brings the records it relies on.
 */
import { Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { botOrders } from './botOrders';
import { botWithProfit } from './botsWithProfit';

/**
 * Runs the real conversion, so the tests write server fields such as `top` and `grid_profit` and
 * expect `high` and `gridProfitOriginal`. The cast drops the case that a record can't be
 * converted.
 */
const bot = (id: string, data: object, hm_order_type = 'gridV4') =>
  convertToExchangeOrder({
    hm_order_id: id,
    hm_order_type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { status: 'running', ...data },
  }) as ExchangeOrder;

test('merges a push message into the known bot, and notifies only its listeners', () => {
  botOrders.put([bot('1', { top: '9', grid_profit: '1' }), bot('2', {})]);
  const [first, second] = [vi.fn(), vi.fn()];
  // The listeners start after `put`, so their counts cover only the push message below.
  const stops = [botOrders.follow('1', first), botOrders.follow('2', second)];
  // Has no `top`, so the 9 from the stored record must survive while the profit goes from 1 to 2.
  botOrders.apply(bot('1', { grid_profit: '2' }));
  expect(botOrders.get('1')?.exchangeGridV4Order).toMatchObject({ high: 9, gridProfitOriginal: 2 });
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 0]);
  for (const stop of stops) stop();
});

test('an empty field in a push message removes a stop, but no other value', () => {
  botOrders.put([bot('3', { loss_stop: '5', grid_profit: '1', trend: 'long' })]);
  // The stop goes from 5 to 0, because an empty stop is a real state of a bot. Profit 1 and trend
  // `long` stay, because for them empty means unchanged.
  botOrders.apply(bot('3', { loss_stop: null, grid_profit: null, trend: '' }));
  const expected = { stop: 0, gridProfitOriginal: 1, trend: 'long' };
  expect(botOrders.get('3')?.exchangeGridV4Order).toMatchObject(expected);
});

test('a martingale stops waiting for the user if another device opens the round, but keeps its margin warning', () => {
  const martingale = (margin_status: string, open_manual_status: string) =>
    bot('4', { margin_status, open_manual_status }, 'futures_martingale');
  botOrders.put([martingale('INSUFFICIENT', 'openWaiting')]);
  // Both fields are empty, but they count differently: the empty `open_manual_status` ends the
  // waiting, while the empty `margin_status` leaves the warning as it was.
  botOrders.apply(martingale('', ''));
  const expected = { margin_status: 'INSUFFICIENT', isWaitingForUser: false };
  expect(botOrders.get('4')?.exchangeMTGFuturesOrder).toMatchObject(expected);
});

test('keeps a push message that is newer than a response, and drops responses after a change of user', () => {
  // An address without a server: all responses and push messages come from the test.
  setDependenciesForTests('http://127.0.0.1:9');
  const response = new Subject<{ orders: ExchangeOrder[] }>();
  // The request has to be under way before the push message arrives. That makes the push message
  // the newer one, although the response comes in last.
  const asking = botOrders.storeFrom(response).subscribe();
  botOrders.apply(bot('7', { grid_profit: '2' }));
  // Contributes the `top` that the push message lacked, but its older profit of 1 must not replace
  // the 2.
  response.next({ orders: [bot('7', { top: '9', grid_profit: '1' })] });
  expect(botOrders.get('7')?.exchangeGridV4Order).toMatchObject({ high: 9, gridProfitOriginal: 2 });
  notifyUserChange();
  // The subscription is still active here, so it is the change of user that keeps this response
  // out of the store.
  response.next({ orders: [bot('7', {})] });
  expect(botOrders.get('7')).toBeUndefined();
  asking.unsubscribe();
});

/** Pushes the price of a coin. `WireTicker` explains the field names. */
const push = (b: string, p: number) =>
  getTickerSocket().handleTickerData([
    { e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0, h: 1, l: 1, v: 1, w: 1 },
  ]);
/**
 * The profit is twice the price of the coin minus 100, as there are no quote coins.
 */
const holding = (base: string) => ({
  total_invest: 100,
  current_quote_amount: 0,
  portfolio: [{ base, current_base_amount: 2 }],
});

test('values a bot at the latest prices, also after it has bought other coins', () => {
  setDependenciesForTests('http://127.0.0.1:9');
  botOrders.put([bot('1', holding('BTC'), 'smart_rebalance')]);
  push('BTC', 60);
  // ETH gets a price before the bot holds any, and the bot is not followed yet.
  push('ETH', 10);
  const liveBot = botWithProfit('1');
  const profit = () => liveBot.read()?.exchangeSROrder?.totalProfit;
  const listener = vi.fn();
  const stop = liveBot.follow(listener);
  // 2 × 60 − 100.
  expect(profit()).toBe(20);
  // The bot holds only BTC at this point, so this price must not reach its listener.
  push('ETH', 70);
  expect(listener).not.toHaveBeenCalled();
  // React requires the same object until something changes.
  expect(liveBot.read()).toBe(liveBot.read());

  // The coin changes from BTC to ETH, whose latest price is 70: 2 × 70 − 100 = 40.
  botOrders.apply(bot('1', holding('ETH'), 'smart_rebalance'));
  expect(profit()).toBe(40);
  // BTC has been sold, so only the ETH price below may notify: 2 × 80 − 100 = 60.
  push('BTC', 1);
  push('ETH', 80);
  // One call for the new record, and one for the new price of its coin.
  expect([listener.mock.calls.length, profit()]).toEqual([2, 60]);

  // An update with the same coins must keep the price subscription.
  botOrders.apply(bot('1', holding('ETH'), 'smart_rebalance'));
  // 2 × 85 − 100 = 70. If the update had lost the subscription, the count would stop at 3.
  push('ETH', 85);
  // Again one call for the record, and one for the price.
  expect([listener.mock.calls.length, profit()]).toEqual([4, 70]);
  stop();
  push('ETH', 90);
  expect(listener).toHaveBeenCalledTimes(4);
});

test('ignores stored prices when calculating a profit', async () => {
  setDependenciesForTests('http://127.0.0.1');
  const socket = getTickerSocket();
  // Like a restart: the prices are stored, removed from memory and loaded again.
  push('SOL', 60);
  // Must come before the map is cleared, or there would be no price left to store.
  socket.recordTickerMap();
  socket.dataCache.getData().clear();
  await socket.initTickerCache();
  // Proves that the stored price is back in memory. Otherwise the NaN below could simply mean that
  // there is no price at all.
  expect(socket.tickersOf().get('SOL/USDT')?.latest).toBe(60);

  const basket = bot('5', holding('SOL'), 'smart_rebalance');
  botOrders.put([basket]);
  const liveBot = botWithProfit('5');
  const readProfit = () => liveBot.read()?.exchangeSROrder?.totalProfit;
  expect(readProfit()).toBeNaN();
  // The same price as the stored one, so the profit appears only because this one was pushed: 2 ×
  // 60 − 100 = 20.
  push('SOL', 60);
  expect(readProfit()).toBe(20);
});
