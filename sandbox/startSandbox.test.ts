/*
 * Controls a sandbox through its switches and checks the effects with ordinary requests and
 * websockets: time, faults, access from other origins, errors and closing. Most tests share one
 * sandbox, whose faults are cleared after each test, while changes of its clock remain. Only the
 * tests of closing and of a port in use call `startSandbox` again.
 */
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
// Needed because a fault without `times` stays active: the one that suppresses responses would
// otherwise make the next test hang.
afterEach(() => sandbox.faults.clear());
afterAll(() => sandbox.close());

/** URL of a simple public request. */
const timestamp = () => `${sandbox.origin}/publicApiHost/timestamp/`;
/**
 * Without `body`, `JSON.stringify` gives `undefined`, so the request has a JSON content type but
 * no content.
 */
const post = (path: string, body?: unknown) =>
  fetch(`${sandbox.origin}${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

test('sets, shifts and freezes the clock on request', async () => {
  const time = Date.UTC(2026, 0, 2);
  // While the clock stands still, the response can be compared exactly: the set time plus the
  // shift of 500.
  await post('/sandbox/clock', { time, isFrozen: true });
  await post('/sandbox/clock', { shift: 500 });
  const response = await fetch(timestamp());
  expect(await response.json()).toEqual({ code: 0, message: '', data: { timestamp: time + 500 } });

  await post('/sandbox/clock', { isFrozen: false });
  // `now` is passed without its object, so it must work without `this`.
  await expect.poll(sandbox.clock.now, { interval: 2 }).toBeGreaterThan(time + 500);
});

test('returns status 404 with the unknown path', async () => {
  const response = await fetch(`${sandbox.origin}/publicApiHost/none`);
  expect(response.status).toBe(404);
  expect(await response.json()).toMatchObject({
    code: 404,
    message: 'The sandbox has no GET /publicApiHost/none',
  });
});

// Browsers send such an OPTIONS request before one with custom headers, and give up if the answer
// doesn't list them.
test('accepts the headers of the app from other origins', async () => {
  const response = await fetch(timestamp(), {
    method: 'OPTIONS',
    headers: {
      Origin: 'http://localhost:8081',
      'Access-Control-Request-Method': 'GET',
      'Access-Control-Request-Headers': 'authorization,signature,timestamp,x-signature',
    },
  });
  expect(response.ok).toBe(true);
  expect(response.headers.get('access-control-allow-origin')).toBe('*');
  expect(response.headers.get('access-control-allow-headers')).toContain('x-signature');
});

/** Result of a request: status and text, or the error message. */
const requestOutcome = (timeLimit = 30_000) =>
  fetch(timestamp(), { signal: AbortSignal.timeout(timeLimit) }).then(
    async (response) => `${response.status} ${await response.text()}`,
    (error: Error) => error.message,
  );

// Broken and empty bodies come with status 200, so a client notices them only when it reads the
// body. The space in '200 ' is what remains of the outcome when the text is empty.
test.each<[Omit<Fault, 'path'>, string]>([
  [{ kind: 'drop' }, 'fetch failed'],
  [{ kind: 'serverError' }, '500 Internal server error'],
  [{ kind: 'errorCode', code: -42 }, '200 {"code":-42,"message":"sandbox error -42","data":{}}'],
  [{ kind: 'brokenJson' }, '200 {"code":0,"data":{'],
  [{ kind: 'emptyBody' }, '200 '],
])('simulates a fault once: %o', async (fault, expected) => {
  // The path of a fault is a prefix: `/publicApiHost` also covers `/publicApiHost/timestamp/`. As
  // `times` is 1, the second request below succeeds again.
  await post('/sandbox/faults', { path: '/publicApiHost', times: 1, ...fault });
  expect(await requestOutcome()).toBe(expected);
  expect(await requestOutcome()).toMatch(/^200 {"code":0/);
});

test('a request without a response lasts until the client gives up', async () => {
  await post('/sandbox/faults', { path: '/publicApiHost', kind: 'timeout' });
  expect(await requestOutcome(250)).toBe('The operation was aborted due to timeout');
});

test('faults last until they are cleared, even if they affect all paths', async () => {
  // Requests below `/sandbox/` never fail, so the fault can still be cleared.
  await post('/sandbox/faults', { path: '/', kind: 'serverError' });
  expect([await requestOutcome(), await requestOutcome()]).toEqual([
    '500 Internal server error',
    '500 Internal server error',
  ]);
  // The app sends this header even without a body.
  const headers = { 'Content-Type': 'application/json' };
  // If the sandbox refused an empty body with this content type, the fault would remain and the
  // next request would still give 500.
  await fetch(`${sandbox.origin}/sandbox/faults`, { method: 'DELETE', headers });
  expect(await requestOutcome()).toMatch(/^200/);
});

// A switch is an endpoint below `/sandbox/` that changes how the sandbox behaves.
test.each([
  ['/sandbox/faults', { path: '/', kind: 'nonsense' }, /body\/kind .*: timeout, drop, serverError/],
  // Misspelled: the field is called `times`.
  ['/sandbox/faults', { path: '/', kind: 'drop', time: 1 }, /body .*: time$/],
  ['/sandbox/clock', { time: Number.NaN }, /body\/time/],
  ['/sandbox/sockets/close', { code: 5 }, /body\/code/],
])('rejects invalid settings of a switch: %s %o', async (path, body, message) => {
  // `JSON.stringify` turns `NaN` into `null`, so that case sends `{"time":null}`. The misspelled
  // field is reported only because `startSandbox` sets `removeAdditional` to false: by default,
  // Fastify drops unknown fields silently.
  const response = await post(path, body);
  expect(response.status).toBe(400);
  expect(await response.json()).toMatchObject({ code: 400, message: expect.stringMatching(message) });
});

/**
 * `once` rejects if the socket emits "error" before "open", so a failed connection rejects here
 * too.
 */
const connect = async (origin: string) => {
  const socket = new WebSocket(`${origin.replace('http', 'ws')}/webSocketHostV3`);
  await once(socket, 'open');
  return socket;
};

test.each([
  // 1005 means closed without a code.
  [undefined, 1005],
  [{ code: 4100 }, 4100],
  // 1006 drops the connection without a close message.
  [{ code: 1006 }, 1006],
])('closes open websockets with %o', async (body, code) => {
  // Listens before the request is sent, as the event could otherwise pass unnoticed.
  const closeEvent = once(await connect(sandbox.origin), 'close');
  expect(await (await post('/sandbox/sockets/close', body)).json()).toEqual({ closed: 1 });
  expect((await closeEvent)[0]).toBe(code);
});

test('waiting and inactive clients do not prevent closing', async () => {
  // Has its own sandbox, as closing the shared one would break the other tests.
  const otherSandbox = await startSandbox();
  const inactiveClient = await connect(otherSandbox.origin);
  // It doesn't reply to the close message.
  inactiveClient.pause();
  // The next connection attempt gets no response.
  otherSandbox.faults.add({ path: '/', kind: 'timeout' });
  // Not awaited, since it stays pending until the sandbox closes. The immediate `catch` turns the
  // rejection into a value that can be compared later.
  const waitingClient = connect(otherSandbox.origin).catch(() => 'hung up on');
  // Gives the attempt time to reach the sandbox, so that it is waiting there when closing starts.
  await wait(50);
  await otherSandbox.close();
  expect(await waitingClient).toBe('hung up on');
  // Ends the paused socket at once, without the exchange of close messages that it can't complete.
  inactiveClient.terminate();
});

test('reports a port in use in a single line', async () => {
  // The shared sandbox is listening on this port, so it is certainly in use.
  const port = Number(new URL(sandbox.origin).port);
  await expect(startSandbox({ port })).rejects.toThrow(
    `Port ${port} is taken: set SANDBOX_PORT to another one.`,
  );
});
