import { once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import type { Fault } from './core/faults';
import { type Sandbox, startSandbox } from './startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 0, 1) });
});
afterEach(() => sandbox.faults.clear());
afterAll(() => sandbox.close());

const timestamp = () => `${sandbox.origin}/publicApiHost/timestamp/`;
const post = (path: string, body?: unknown) =>
  fetch(`${sandbox.origin}${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

test('the clock is stopped and moved from outside, and told in an envelope', async () => {
  const time = Date.UTC(2026, 0, 2);
  await post('/sandbox/clock', { time, isFrozen: true });
  await post('/sandbox/clock', { shift: 500 });
  const reply = await fetch(timestamp());
  expect(await reply.json()).toEqual({ code: 0, message: '', data: { timestamp: time + 500 } });

  await post('/sandbox/clock', { isFrozen: false });
  await expect.poll(sandbox.clock.now, { interval: 2 }).toBeGreaterThan(time + 500);
});

test('an unknown path is named in an envelope', async () => {
  const reply = await fetch(`${sandbox.origin}/publicApiHost/none`);
  expect(reply.status).toBe(404);
  expect(await reply.json()).toMatchObject({
    code: 404,
    message: 'The sandbox has no GET /publicApiHost/none',
  });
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
  expect(reply.headers.get('access-control-allow-origin')).toBe('*');
  expect(reply.headers.get('access-control-allow-headers')).toContain('x-signature');
});

/** What comes of a request: the status and the text, or why there is none. */
const seen = (waitLimit = 30_000) =>
  fetch(timestamp(), { signal: AbortSignal.timeout(waitLimit) }).then(
    async (reply) => `${reply.status} ${await reply.text()}`,
    (error: Error) => error.message,
  );

test.each<[Omit<Fault, 'path'>, string]>([
  [{ kind: 'drop' }, 'fetch failed'],
  [{ kind: 'serverError' }, '500 Internal server error'],
  [{ kind: 'errorCode', code: -42 }, '200 {"code":-42,"message":"sandbox error -42","data":{}}'],
  [{ kind: 'brokenJson' }, '200 {"code":0,"data":{'],
  [{ kind: 'emptyBody' }, '200 '],
])('a fault as the app sees it, once: %o', async (fault, expected) => {
  await post('/sandbox/faults', { path: '/publicApiHost', times: 1, ...fault });
  expect(await seen()).toBe(expected);
  expect(await seen()).toMatch(/^200 {"code":0/);
});

test('a request without an answer lasts until its client gives up', async () => {
  await post('/sandbox/faults', { path: '/publicApiHost', kind: 'timeout' });
  expect(await seen(250)).toBe('The operation was aborted due to timeout');
});

test('faults last until they are cleared, also when every path fails', async () => {
  await post('/sandbox/faults', { path: '/', kind: 'serverError' });
  expect([await seen(), await seen()]).toEqual(['500 Internal server error', '500 Internal server error']);
  const headers = { 'Content-Type': 'application/json' };
  await fetch(`${sandbox.origin}/sandbox/faults`, { method: 'DELETE', headers });
  expect(await seen()).toMatch(/^200/);
});

test.each([
  ['/sandbox/faults', { path: '/', kind: 'nonsense' }, /body\/kind .*: timeout, drop, serverError/],
  ['/sandbox/faults', { path: '/', kind: 'drop', time: 1 }, /body .*: time$/],
  ['/sandbox/clock', { time: Number.NaN }, /body\/time/],
  ['/sandbox/sockets/close', { code: 5 }, /body\/code/],
])('a switch refuses what it does not know: %s %o', async (path, body, message) => {
  const reply = await post(path, body);
  expect(reply.status).toBe(400);
  expect(await reply.json()).toMatchObject({ code: 400, message: expect.stringMatching(message) });
});

const connect = async (origin: string) => {
  const socket = new WebSocket(`${origin.replace('http', 'ws')}/webSocketHostV3`);
  await once(socket, 'open');
  return socket;
};

test.each([
  [undefined, 1005],
  [{ code: 4100 }, 4100],
  [{ code: 1006 }, 1006],
])('open websockets are closed with %o', async (body, code) => {
  const closed = once(await connect(sandbox.origin), 'close');
  expect(await (await post('/sandbox/sockets/close', body)).json()).toEqual({ closed: 1 });
  expect((await closed)[0]).toBe(code);
});

test('clients that wait or sleep do not keep the sandbox from closing', async () => {
  const other = await startSandbox();
  const sleeper = await connect(other.origin);
  sleeper.pause();
  other.faults.add({ path: '/', kind: 'timeout' });
  const waiting = connect(other.origin).catch(() => 'hung up on');
  await wait(50);
  await other.close();
  expect(await waiting).toBe('hung up on');
  sleeper.terminate();
});

test('a taken port is told in one line', async () => {
  const port = Number(new URL(sandbox.origin).port);
  await expect(startSandbox({ port })).rejects.toThrow(
    `Port ${port} is taken: set SANDBOX_PORT to another one.`,
  );
});
