/*
 * Posts to a real HTTP server with simulated faults, and compares what the client sees with what
 * the server executed. Each case adds a fault that one request uses up. The cases share the server
 * and the mock, so they must run one after another.
 */
import fastify from 'fastify';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ok } from './envelope';
import { createFaults, type FaultKind } from './faults';
import { readRequests } from './requests';

const faults = createFaults();
const app = fastify({ forceCloseConnections: true });
const execute = vi.fn();
let origin = '';
let onArrival = () => {};
beforeAll(async () => {
  // Must be registered before the faults: `timeout` hijacks the reply, so a later hook would not
  // run and the client would never abort.
  app.addHook('onRequest', async () => onArrival());
  readRequests(app);
  faults.register(app);
  app.post('/book', ({ body }) => ok(execute(body) ?? {}));
  origin = await app.listen({ host: '127.0.0.1', port: 0 });
});
afterAll(() => app.close());

test.each<[FaultKind, number]>([
  ['timeout', 0],
  ['drop', 0],
  ['lostResponse', 1],
  ['lateAnswer', 1],
  ['lateRequest', 1],
])(
  '%s: the client receives no response, and the server has executed the request %i times',
  async (kind, times) => {
    execute.mockClear();
    // Affects one request. Delayed requests and responses take longer than the client waits.
    faults.add({ path: '/book', kind, delay: 700, times: 1 });
    // The client aborts while the server is processing the request.
    const client = new AbortController();
    onArrival = () => void setTimeout(() => client.abort(), 300);
    // Includes `json()`, because with `lostResponse` the headers can arrive and only reading the
    // body fails.
    const responseData = fetch(`${origin}/book`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: '{"a":1}',
      signal: client.signal,
    }).then((response) => response.json());
    await expect(responseData).rejects.toBeTruthy();
    // Polls, because `lateRequest` executes after about 700 ms, but the client already gives up at
    // 300.
    await vi.waitFor(() =>
      expect(execute.mock.calls).toEqual(Array.from({ length: times }, () => [{ a: 1 }])),
    );
  },
);
