/*
 * Checks how prices from the ticker service are combined with pushed tickers and the order book.
 * The first test talks to a real WebSocket server on the local machine, which records the messages
 * it gets. The later ones replace `Network.post` and feed in the live ticker or the order book
 * themselves. Before a test runs, the app's dependencies are pointed at a new server.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { firstValueFrom, map, of, throwError, timer } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type WebSocket, WebSocketServer } from 'ws';
import * as books from '@/market/depth/requestOrderBook';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { getTickerListByHMServerObservable, getTicker } from '@/spot/spare/priceStreams';
import { queryCurrentPrice, queryWholeTicker } from './askTickers';
import type { Ticker } from './Ticker';
import { getTickerSocket } from './tickerSocket';

let server: WebSocketServer;
let sockets: WebSocket[];
let receivedMessages: unknown[];
beforeEach(async () => {
  [sockets, receivedMessages] = [[], []];
  // Port 0 lets the system pick a free port, which is read back below.
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  server.on('connection', (socket) => {
    sockets.push(socket);
    socket.on('message', (text) => receivedMessages.push(JSON.parse(String(text))));
  });
  // `address()` has no port before the server listens, so the dependencies can only be set after
  // this.
  await once(server, 'listening');
  setDependenciesForTests(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
});
afterEach(() => {
  // `server.close()` doesn't end connections that are already open.
  for (const socket of sockets) socket.terminate();
  server.close();
});

const row = { base: 'BTC', quote: 'USDT', market: 'velkor.v2', price: 100, change_percent: 0.05 };
/** "mbq" stands for market, base and quote. */
const expectedRequest = { mbq: [{ base: 'BTC', quote: 'USDT', market: 'velkor.v2' }] };

test('reconnects after the server has closed the connection, and sends a message after the last unsubscription', async () => {
  const listener = vi.fn();
  // In lower case on purpose: the server must still receive the pair in capitals.
  const subscription = getTickerListByHMServerObservable([{ base: 'btc', quote: 'usdt' }]).subscribe(
    listener,
  );
  await vi.waitFor(() => expect(receivedMessages).toEqual([expectedRequest]));
  // Text that can't be parsed must not end the stream: the valid row sent next still has to reach
  // the listener.
  sockets[0]?.send('no json');
  sockets[0]?.send(JSON.stringify({ data: [row] }));
  await vi.waitFor(() =>
    expect(listener).toHaveBeenCalledWith([
      // The previous price is 100 minus 5%.
      expect.objectContaining({ symbol: 'BTC/USDT', latest: 100, prev24HPrice: 95, exchange: 'velkor.v2' }),
    ]),
  );
  // Even after a normal closure (1000), the client has to connect again and repeat its request.
  // `waitFor` gives up after a second by default, so this must happen within that time.
  sockets[0]?.close(1000);
  await vi.waitFor(() => expect(receivedMessages).toEqual([expectedRequest, expectedRequest]));
  subscription.unsubscribe();
  await vi.waitFor(() => expect(receivedMessages).toContainEqual({ code: 4000, msg: 'websocket disappear' }));
});

test('uses the live price if the ticker service has none, with the fiat value of the service', async () => {
  // A price of 0 counts as missing, but the `fiat` of the same row is still used.
  vi.spyOn(Network, 'post').mockReturnValue(of([{ ...row, price: 0, fiat: 7 }]));
  const live = { latest: 101 } as Ticker;
  vi.spyOn(getTickerSocket(), 'getTickerObservableByPair').mockReturnValue(of(live));
  expect(await firstValueFrom(getTicker('BTC', 'USDT'))).toEqual({ latest: 101, fiat: 7 });
  // The result keeps the caller's spelling, while the request is in capitals.
  expect(await firstValueFrom(queryWholeTicker('btc', 'usdt'))).toMatchObject({ symbol: 'btc/usdt' });
  // The last call is that of `queryWholeTicker`, where `toWire` has added the market that the
  // caller left out.
  expect(vi.mocked(Network.post).mock.lastCall?.[0].data).toEqual(expectedRequest);
});

test('uses the order book for pairs that the ticker service lacks, and fails if the service fails', async () => {
  const level = { price: 102, quantity: 1, volume: 1 };
  // VAVERU is the demo currency.
  const book = { base: 'BTC.PERP', quote: 'VAVERU', asks: [level], bids: [] };
  vi.spyOn(books, 'requestOrderBook').mockReturnValue(of(book));
  const post = vi.spyOn(Network, 'post').mockReturnValue(of([]));
  // Without bids, the price is that of the best ask.
  expect(await firstValueFrom(queryCurrentPrice('BTC.PERP', 'VAVERU'))).toBe(102);
  const failure = new Error('The line is down');
  // The order book still offers 102, so a wrong fallback would show up as a price.
  // `queryCurrentPrice` passes the error on because it calls `askTickers` directly, without the
  // `catchError` of `queryTickerWithSymbolList`.
  post.mockReturnValue(throwError(() => failure));
  await expect(firstValueFrom(queryCurrentPrice('BTC.PERP', 'VAVERU'))).rejects.toBe(failure);
});

// A response that takes more than a second may be older than the pushed price.
test.each([
  ['late', 3000, 90],
  ['at once', 100, 100],
])(
  'a price of 90 is pushed meanwhile: if the response arrives %s, after %s ms, the result is %s',
  async (_, responseTime, price) => {
    // Must precede the query, which notes the time of the request when it is subscribed to.
    vi.useFakeTimers();
    vi.spyOn(Network, 'post').mockReturnValue(timer(responseTime).pipe(map(() => [row])));
    // `firstValueFrom` subscribes at once, so the ticker from before the push is read here.
    const pendingPrice = firstValueFrom(queryCurrentPrice('BTC', 'USDT'));
    // The push arrives at 50 ms, before either response. At 3000 ms the response exceeds the limit
    // of 1000 ms and 90 wins; at 100 ms its own price of 100 is kept.
    await vi.advanceTimersByTimeAsync(50);
    // Exchange, base, quote and price.
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 90 }]);
    await vi.advanceTimersByTimeAsync(responseTime);
    // Before the assertion, so that a failure doesn't leave later tests with fake timers.
    vi.useRealTimers();
    expect(await pendingPrice).toBe(price);
  },
);
