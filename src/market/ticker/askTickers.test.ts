import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { firstValueFrom, map, of, throwError, timer } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type WebSocket, WebSocketServer } from 'ws';
import * as books from '@/market/depth/requestOrderBook';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { getTickerListByHMServerObservable, getTicker } from '@/spot/spare/spotRequests';
import { queryCurrentPrice, querySymbolTickerPrice } from './askTickers';
import type { Ticker } from './Ticker';
import { getTickerSocket } from './tickerSocket';

let server: WebSocketServer;
let sockets: WebSocket[];
let heard: unknown[];
beforeEach(async () => {
  [sockets, heard] = [[], []];
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  server.on('connection', (socket) => {
    sockets.push(socket);
    socket.on('message', (text) => heard.push(JSON.parse(String(text))));
  });
  await once(server, 'listening');
  setDependenciesForTests(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
});
afterEach(() => {
  for (const socket of sockets) socket.terminate();
  server.close();
});

const row = { base: 'BTC', quote: 'USDT', market: 'velkor.v2', price: 100, change_percent: 0.05 };
const wanted = { mbq: [{ base: 'BTC', quote: 'USDT', market: 'velkor.v2' }] };

test('live tickers come back after the server has closed, and it hears when nobody wants them', async () => {
  const told = vi.fn();
  const following = getTickerListByHMServerObservable([{ base: 'btc', quote: 'usdt' }]).subscribe(told);
  await vi.waitFor(() => expect(heard).toEqual([wanted]));
  sockets[0]?.send('no json');
  sockets[0]?.send(JSON.stringify({ data: [row] }));
  await vi.waitFor(() =>
    expect(told).toHaveBeenCalledWith([
      expect.objectContaining({ symbol: 'BTC/USDT', latest: 100, prev24HPrice: 95, exchange: 'velkor.v2' }),
    ]),
  );
  sockets[0]?.close(1000);
  await vi.waitFor(() => expect(heard).toEqual([wanted, wanted]));
  following.unsubscribe();
  await vi.waitFor(() => expect(heard).toContainEqual({ code: 4000, msg: 'websocket disappear' }));
});

test('a pair without a price at the ticker service is told by its market, with its worth in the user’s money', async () => {
  vi.spyOn(Network, 'post').mockReturnValue(of([{ ...row, price: 0, fiat: 7 }]));
  const live = { latest: 101 } as Ticker;
  vi.spyOn(getTickerSocket(), 'getTickerObservableByPair').mockReturnValue(of(live));
  expect(await firstValueFrom(getTicker('BTC', 'USDT'))).toEqual({ latest: 101, fiat: 7 });
  expect(await firstValueFrom(querySymbolTickerPrice('btc', 'usdt'))).toMatchObject({ symbol: 'btc/usdt' });
  expect(vi.mocked(Network.post).mock.lastCall?.[0].data).toEqual(wanted);
});

test('the price of a pair that the ticker service does not know is that of its book; none is told where the service fails', async () => {
  const level = { price: 102, quantity: 1, volume: 1 };
  const book = { base: 'BTC.PERP', quote: 'VAVERU', asks: [level], bids: [] };
  vi.spyOn(books, 'requestOrderBook').mockReturnValue(of(book));
  const post = vi.spyOn(Network, 'post').mockReturnValue(of([]));
  expect(await firstValueFrom(queryCurrentPrice('BTC.PERP', 'VAVERU'))).toBe(102);
  const failure = new Error('The line is down');
  post.mockReturnValue(throwError(() => failure));
  await expect(firstValueFrom(queryCurrentPrice('BTC.PERP', 'VAVERU'))).rejects.toBe(failure);
});

test.each([
  ['late', 3000, 90],
  ['at once', 100, 100],
])(
  'where the answer comes %s, after %s ms, the price is %s: another one was pushed meanwhile',
  async (_, pace, price) => {
    vi.useFakeTimers();
    vi.spyOn(Network, 'post').mockReturnValue(timer(pace).pipe(map(() => [row])));
    const asked = firstValueFrom(queryCurrentPrice('BTC', 'USDT'));
    await vi.advanceTimersByTimeAsync(50);
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: 'BTC', q: 'USDT', p: 90 }]);
    await vi.advanceTimersByTimeAsync(pace);
    vi.useRealTimers();
    expect(await asked).toBe(price);
  },
);
