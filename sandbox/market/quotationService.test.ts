import { once } from 'node:events';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type Sandbox, startSandbox } from '../startSandbox';

let sandbox: Sandbox;
let socket: WebSocket;
beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['setInterval'] });
  sandbox = await startSandbox();
  socket = new WebSocket(`${sandbox.origin.replace('http', 'ws')}/webSocketHostV3`);
  await once(socket, 'open');
});
afterAll(async () => {
  await sandbox.close();
  vi.useRealTimers();
});

const send = (action: string, channel: string, data: unknown) =>
  socket.send(JSON.stringify({ action, channel, data }));
const next = async () => {
  const [text] = await once(socket, 'message');
  return JSON.parse(String(text));
};
const coins = ({ data }: { data: { b: string }[] }) => data.map(({ b }) => b);
const nextSecond = () => {
  const push = next();
  vi.advanceTimersByTime(1000);
  return push;
};

test('tickers come at once and each second, for what is subscribed only', async () => {
  const [btc, eth] = ['BTC', 'ETH'].map((base) => ({ base, quote: 'USDT' }));
  send('subscribe', 'tickers.price', [
    btc,
    eth,
    { base: 'BTC', quote: 'NONE' },
    { base: 'constructor' },
    null,
  ]);
  const push = await next();
  expect(push).toMatchObject({
    channel: 'tickers.price',
    data: [
      { e: 'velkor.v2', b: 'BTC', q: 'USDT', p: expect.any(Number), c: expect.any(Number) },
      { b: 'ETH' },
    ],
  });
  expect(coins(await nextSecond())).toEqual(['BTC', 'ETH']);

  send('unsubscribe', 'tickers.price', [btc]);
  send('subscribe', 'ping', {});
  expect(await next()).toMatchObject({ channel: 'heartbeat', data: { clientId: expect.any(String) } });
  expect(coins(await nextSecond())).toEqual(['ETH']);

  socket.send('{');
  send('subscribe', 'tickers.price', [{}]);
  expect(coins(await next()).length).toBeGreaterThan(10);
});
