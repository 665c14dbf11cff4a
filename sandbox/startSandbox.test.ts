import { afterEach, beforeAll, afterAll, expect, test } from 'vitest';
import type { Fault } from './core/faults';
import { type Sandbox, startSandbox } from './startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 0, 1) });
});
afterEach(() => sandbox.faults.clear());
afterAll(() => sandbox.close());

const timestamp = () => `${sandbox.origin}/publicApiHost/timestamp/`;
const post = (path: string, body: unknown) =>
  fetch(`${sandbox.origin}${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

test('the clock is set from outside and told in an envelope', async () => {
  await post('/sandbox/clock', { time: 1_000, isFrozen: true });
  const reply = await fetch(timestamp());
  expect(await reply.json()).toEqual({ code: 0, message: '', data: { timestamp: 1_000 } });
});

test('a browser may send the headers of the app from another address', async () => {
  const reply = await fetch(timestamp(), {
    method: 'OPTIONS',
    headers: {
      Origin: 'http://localhost:8081',
      'Access-Control-Request-Method': 'GET',
      'Access-Control-Request-Headers': 'authorization,signature,timestamp,x-signature',
    },
  });
  expect(reply.ok).toBe(true);
  expect(reply.headers.get('access-control-allow-headers')).toContain('x-signature');
});

const seen = async () => {
  const reply = await fetch(timestamp(), { signal: AbortSignal.timeout(200) });
  return `${reply.status} ${await reply.text()}`;
};

test.each<[Omit<Fault, 'path'>, string | RegExp]>([
  [{ kind: 'serverError' }, '500 Internal server error'],
  [{ kind: 'errorCode', code: -42 }, '200 {"code":-42,"message":"sandbox error -42","data":{}}'],
  [{ kind: 'brokenJson' }, '200 {"code":0,"data":{'],
  [{ kind: 'emptyBody' }, '200 '],
])('a fault as the app sees it: %o', async (fault, expected) => {
  await post('/sandbox/faults', { path: '/publicApiHost', times: 1, ...fault });
  expect(await seen()).toBe(expected);
  expect(await seen()).toMatch(/^200 {"code":0/);
});

test('a request can be left without an answer, or without a connection', async () => {
  sandbox.faults.add({ path: '/publicApiHost', kind: 'timeout', times: 1 });
  await expect(seen()).rejects.toThrow(/timeout/);
  sandbox.faults.add({ path: '/publicApiHost', kind: 'drop', times: 1 });
  await expect(seen()).rejects.toThrow('fetch failed');
});

test('an unknown fault is refused', async () => {
  expect((await post('/sandbox/faults', { path: '/', kind: 'nonsense' })).status).toBe(400);
});

test('tickers come for what is subscribed, until the sockets are closed', async () => {
  const socket = new WebSocket(`${sandbox.origin.replace('http', 'ws')}/webSocketHostV3`);
  const next = (event: string) =>
    new Promise<Event>((resolve) => socket.addEventListener(event, resolve, { once: true }));
  await next('open');
  socket.send(
    JSON.stringify({ action: 'subscribe', channel: 'tickers.price', data: [{ base: 'BTC', quote: 'USDT' }] }),
  );
  const message = await next('message');
  const push = JSON.parse((message as MessageEvent<string>).data);
  expect(push).toMatchObject({
    channel: 'tickers.price',
    data: [{ b: 'BTC', q: 'USDT', p: expect.any(Number) }],
  });

  const closed = next('close');
  await post('/sandbox/sockets/close', { code: 4100 });
  expect(((await closed) as CloseEvent).code).toBe(4100);
});

test('a taken port is told in one line', async () => {
  const port = Number(new URL(sandbox.origin).port);
  await expect(startSandbox({ port })).rejects.toThrow(
    `Port ${port} is taken: set SANDBOX_PORT to another one.`,
  );
});
