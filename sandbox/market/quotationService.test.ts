import { once } from 'node:events';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type Sandbox, startSandbox } from '../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  // The sandbox sends updates at intervals, which only `advance` runs.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 0, 1, 12) });
});
afterAll(async () => {
  await sandbox.close();
  vi.useRealTimers();
});

/** Opens a websocket with functions to send messages and to wait for the next one. */
const connect = async (path: string) => {
  const socket = new WebSocket(`${sandbox.origin.replace('http', 'ws')}${path}`);
  await once(socket, 'open');
  return {
    send: (action: string, channel: string, data: unknown) =>
      socket.send(JSON.stringify({ action, channel, data })),
    sendText: (text: string) => socket.send(text),
    next: async () => {
      const [text] = await once(socket, 'message');
      return JSON.parse(String(text));
    },
  };
};
/** Sets the clock forward, which changes the prices, and then runs the intervals that send them. */
const advance = () => {
  sandbox.clock.shift(5000);
  vi.advanceTimersByTime(1000);
};
const v2 = '/webSocketHost/stream/v2';
const btc = { market: 'velkor.v2', base: 'BTC', quote: 'USDT' };
const btcPerpetual = { market: 'velkor.binance.swap', base: 'BTC.PERP', quote: 'USDT' };
const names = ({ data }: { data: { b: string; q: string }[] }) => data.map(({ b, q }) => `${b}/${q}`);

test('a subscription is answered immediately, followed by changes, and replaced by the next one', async () => {
  const { send, sendText, next } = await connect('/webSocketHostV3');
  // Invalid messages and unknown pairs are ignored.
  sendText('{');
  const unknownPairs = [{ base: 'BTC', quote: 'NONE' }, { base: 'constructor' }, null];
  send('subscribe', 'tickers.price', [{ base: 'BTC', quote: 'USDT' }, ...unknownPairs]);
  const firstMessage = await next();
  expect(firstMessage.data).toEqual([expect.objectContaining({ e: 'velkor.v2', b: 'BTC', q: 'USDT' })]);
  // Only `/stream/v2` also sends `tc`, the price change since midnight.
  expect(firstMessage.data[0]).not.toHaveProperty('tc');
  const update = next();
  advance();
  expect(names(await update)).toEqual(['BTC/USDT']);

  // Without a pair, all 1500 spot and 60 meme pairs are subscribed to.
  send('subscribe', 'tickers.price', [{}]);
  expect((await next()).data).toHaveLength(1560);
  // An empty subscription ends the last one: only pings are answered.
  send('subscribe', 'tickers.price', []);
  send('ping', 'ping', {});
  expect(await next()).toEqual({ channel: 'heartbeat', data: { client_id: expect.any(String) } });
  // Without a subscription, advancing the clock sends nothing, so the next message is the response to the ping.
  const [onlyPong] = [next(), advance(), send('ping', 'ping', {})];
  expect((await onlyPong).channel).toBe('heartbeat');
});

test('version 2 returns each market separately, with the daily change for the requested time zone', async () => {
  const { send, next } = await connect(v2);
  // All futures pairs: 170 perpetuals and 30 coin-margined ones.
  send('subscribe', 'tickers.price', [{ ...btcPerpetual, base: '', quote: '' }]);
  expect((await next()).data).toHaveLength(200);
  /** Returns the price change since midnight in a time zone, given its offset from UTC in seconds. */
  const changeSince = async (offset: number) => {
    send('subscribe', 'tickers.price', [{ ...btc, tz_offset: offset }]);
    return (await next()).data[0].tc;
  };
  expect(await changeSince(0)).not.toBe(await changeSince(8 * 3600));
});

test('sends a whole order book first, and then changes that lead to the next state', async () => {
  const { send, next } = await connect(v2);
  const requestBook = () => {
    send('subscribe', 'order.book', [{ ...btc, limit: 50 }]);
    return next();
  };
  const { data: first } = await requestBook();
  expect(first).toMatchObject({ e: 'velkor.v2', b: 'BTC', q: 'USDT', seq: 1, full: true });
  const bids = new Map<string, string>(first.bids);
  const update = next();
  advance();
  const { data: change } = await update;
  expect(change).toMatchObject({ seq: 2, full: false });
  for (const [price, quantity] of change.bids)
    if (quantity === '0') bids.delete(price);
    else bids.set(price, quantity);
  // As many levels as requested: a new one has replaced each that was removed.
  expect(bids.size).toBe(50);
});

test.each([
  [
    'trades.history',
    btc,
    { action: 'since', data: expect.arrayContaining([expect.objectContaining({ base: 'BTC' })]) },
  ],
  [
    'kline',
    { ...btc, interval: '1h' },
    { interval: '1h', candle: { date: Date.UTC(2026, 0, 1, 12) / 1000 } },
  ],
  ['future.indexes', btcPerpetual, [{ b: 'BTC.PERP', next_funding_time: Date.UTC(2026, 0, 1, 16) }]],
  ['balance.tickers.price', btc, [{ b: 'BTC', q: 'USDT', p: expect.any(Number) }]],
])('%s sends data of the requested pair', async (channel, item, data) => {
  const { send, next } = await connect(v2);
  send('subscribe', channel, [item]);
  expect(await next()).toMatchObject({ channel, data });
});
