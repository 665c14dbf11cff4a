import fastify from 'fastify';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ok } from './envelope';
import { createFaults, type FaultKind } from './faults';
import { readRequests } from './requests';

const faults = createFaults();
const app = fastify({ forceCloseConnections: true });
const book = vi.fn();
let origin = '';
let onArrival = () => {};
beforeAll(async () => {
  app.addHook('onRequest', async () => onArrival());
  readRequests(app);
  faults.register(app);
  app.post('/book', ({ body }) => ok(book(body) ?? {}));
  origin = await app.listen({ host: '127.0.0.1', port: 0 });
});
afterAll(() => app.close());

test.each<[FaultKind, number]>([
  ['timeout', 0],
  ['drop', 0],
  ['lostAnswer', 1],
  ['lateAnswer', 1],
  ['lateRequest', 1],
])('%s: the client learns nothing, the server has acted %i times', async (kind, times) => {
  book.mockClear();
  faults.add({ path: '/book', kind, delay: 700, times: 1 });
  // The client gives up while the server is at work.
  const client = new AbortController();
  onArrival = () => void setTimeout(() => client.abort(), 300);
  const answer = fetch(`${origin}/book`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: '{"a":1}',
    signal: client.signal,
  }).then((reply) => reply.json());
  await expect(answer).rejects.toBeTruthy();
  await vi.waitFor(() => expect(book.mock.calls).toEqual(Array.from({ length: times }, () => [{ a: 1 }])));
});
