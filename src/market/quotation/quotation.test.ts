/*
 * Checks live prices from subscription to emitted value, partly against a local sandbox server and
 * partly with pushes written by hand. The tests that need the server share one sandbox and the
 * global manager, and take single values with `firstValueFrom`, which unsubscribes as soon as it
 * has one. The others call `toCandle`, or pass a push straight to the handler of a channel object
 * and look at what its subscribers receive.
 */
import { firstValueFrom, skip, take, toArray } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { TradesWebSocket } from '@/market/depth/TradesWebSocket';
import { hour } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { toCandle } from './Candle';
import { CloseCode } from './CloseCode';
import { FIndexWebSocket } from './FIndexWebSocket';
import { getGlobalQuotationSocketMgr } from './getGlobalQuotationSocketMgr';
import { KlineWebSocket } from './KlineWebSocket';
import { SFIndexMgr } from './SFIndexMgr';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // Has to come before the first call of `getGlobalQuotationSocketMgr`, which opens the connection
  // and reads these dependencies.
  setDependenciesForTests(sandbox.origin);
});
afterAll(async () => {
  // The manager outlives the single tests, so it is closed once, and before the server it is
  // connected to.
  getGlobalQuotationSocketMgr().close(CloseCode.ByPaused);
  await sandbox.close();
});

const spot = { market: 'velkor.v2', base: 'ETH', quote: 'USDT' };
const perpetual = { market: 'velkor.binance.swap', base: 'BTC.PERP', quote: 'USDT' };

test('returns a large order book once, without enlarging the books of another subscriber', async () => {
  const subscription = getGlobalQuotationSocketMgr()
    .getOrderBookV2WebSocket()
    .getOrderBookObservable({ ...spot, limit: 5 });
  // The updates after the first book.
  const receivedBooks = firstValueFrom(subscription.pipe(skip(1), take(3), toArray()));
  // The subscription to five levels is already running here, since `firstValueFrom` subscribes at
  // once and not when it is awaited.
  for (const { base, quote } of [spot, perpetual]) {
    const book = await firstValueFrom(requestOrderBook({ base, quote, limit: 150 }));
    expect(book).toMatchObject({ base, quote });
    expect([book.bids, book.asks].map(({ length }) => length)).toEqual([150, 150]);
    // Without a bid the limit is Infinity, which no ask exceeds, so an empty side fails the test.
    expect(book.asks[0]?.price).toBeGreaterThan(book.bids[0]?.price ?? Infinity);
  }
  // These are the second to fourth books of the small subscription. They keep 5 levels although
  // 150 were requested for the same pair.
  for (const { bids } of await receivedBooks) expect(bids).toHaveLength(5);
});

test('derives missing prices of a candle from the others, but requires the closing price', () => {
  expect(toCandle({ date: 60, close: '2' })).toMatchObject({ open: 2, high: 2, low: 2, close: 2 });
  // The higher of 3 and 2 becomes `high`, the lower `low`, and 60 seconds become 60,000 ms.
  expect(toCandle({ date: 60, open: '3', close: '2' })).toEqual({
    time: 60_000,
    open: 3,
    high: 3,
    low: 2,
    close: 2,
  });
  expect(toCandle({ date: 60, open: '3' })).toBeUndefined();
});

// Pushes contain a candle in any of these formats.
test.each<[string, (named: object, candle: object) => unknown]>([
  ['in a field of the push', (named, candle) => ({ ...named, candle })],
  ['next to the pair', (named, candle) => ({ ...named, ...candle })],
  ['in a list', (named, candle) => [{ ...named, candle }]],
])('reads a live candle %s', (_, write) => {
  // With a callback that does nothing, the channel object works without a connection.
  const socket = new KlineWebSocket(() => {});
  const listener = vi.fn();
  const subscription = socket.getKlineObservable({ ...spot, interval: '1h' }).subscribe(listener);
  // The push calls the pair `b` and `q`, unlike the subscription. The listener must be called
  // before this returns, as nothing is awaited afterwards.
  socket.handleKlineData(write({ b: 'ETH', q: 'USDT', interval: '1h' }, { date: 1_800_000_000, close: '2' }));
  expect(listener).toHaveBeenCalledWith(expect.objectContaining({ time: 1_800_000_000_000, close: 2 }));
  subscription.unsubscribe();
});

test('converts times of trades and of funding from seconds', () => {
  const [trades, indexes] = [new TradesWebSocket(() => {}), new FIndexWebSocket(() => {})];
  const listener = vi.fn();
  const { market, base, quote } = perpetual;
  const subscription = trades.getTradesObservable(spot, 5).subscribe(([trade]) => listener(trade?.timestamp));
  // Ties both subscriptions together, so that one `unsubscribe` ends them.
  subscription.add(
    indexes
      .getFIndexObservableByPair(market, base, quote)
      .subscribe((index) => listener(index.next_funding_time)),
  );
  trades.handleTradeData([{ base: 'ETH', quote: 'USDT', origin_id: 1, timestamp: 1_800_000_000 }]);
  indexes.handleData({ b: base, q: quote, next_funding_time: 1_800_000_000 });
  // Comparing the complete list of calls also shows that each stream emitted once, and nothing
  // before its push.
  expect(listener.mock.calls).toEqual([[1_800_000_000_000], [1_800_000_000_000]]);
  subscription.unsubscribe();
});

test('returns the latest trades, candle, index and currency price of a pair', async () => {
  const manager = getGlobalQuotationSocketMgr();
  const trades = await firstValueFrom(manager.getTradesWebSocket().getTradesObservable(spot, 20));
  expect(trades).toHaveLength(20);
  expect(trades[0]?.timestamp).toBeGreaterThan(trades[19]?.timestamp ?? Infinity);

  const candle$ = manager.getKlineWebSocket().getKlineObservable({ ...spot, interval: '1h' });
  const candle = await firstValueFrom(candle$);
  // An hourly candle that began less than an hour ago is the current one, by the clock of the
  // sandbox.
  expect(sandbox.clock.now() - candle.time).toBeLessThan(hour);
  expect(candle.high).toBeGreaterThanOrEqual(candle.close);

  const { market, base, quote } = perpetual;
  const index = await firstValueFrom(
    manager.getFIndexWebSocket().getFIndexObservableByPair(market, base, quote),
  );
  expect(index).toMatchObject({ symbol: 'BTC.PERP/USDT', next_funding_rate: expect.any(Number) });
  // Emits although the last pair doesn't exist.
  const [btc, eth] = await firstValueFrom(
    SFIndexMgr.instance.observerCoins(['BTC_USDT', 'ETH_USDT', 'NONE_USDT']),
  );
  // `observerCoins` adds ".PERP" for the request and removes it again, so the suffix must not
  // appear here.
  expect(btc).toEqual({ base: 'BTC', quote: 'USDT', index: expect.any(Number) });
  expect(eth?.index).toBeLessThan(btc?.index ?? 0);

  const prices$ = manager.getCurrencyPriceWebSocket().getCurrencyPriceObservable([spot]);
  expect([...(await firstValueFrom(prices$)).keys()]).toEqual(['ETH/USDT']);
});
