import type { FastifyInstance } from 'fastify';
import type { Clock } from './clock';
import { type Fault, faultKinds, type Faults } from './faults';

const faultBody = {
  type: 'object',
  required: ['path', 'kind'],
  additionalProperties: false,
  properties: {
    path: { type: 'string', pattern: '^/' },
    kind: { enum: faultKinds },
    code: { type: 'integer' },
    times: { type: 'integer', minimum: 1 },
  },
};
const clockBody = {
  type: 'object',
  required: ['time'],
  additionalProperties: false,
  properties: { time: { type: 'integer', minimum: 0 }, isFrozen: { type: 'boolean' } },
};
const closeBody = { type: 'object', properties: { code: { type: 'integer', minimum: 3000, maximum: 4999 } } };

/** What tests turn from outside, under `/sandbox/`. */
export const registerSwitches = (app: FastifyInstance, clock: Clock, faults: Faults) => {
  app.get('/sandbox/clock', () => ({ time: clock.now() }));
  app.post<{ Body: { time: number; isFrozen?: boolean } }>(
    '/sandbox/clock',
    { schema: { body: clockBody } },
    ({ body }) => {
      clock.set(body.time, body.isFrozen);
      return { time: clock.now() };
    },
  );
  app.post<{ Body: Fault }>('/sandbox/faults', { schema: { body: faultBody } }, ({ body }) => {
    faults.add(body);
    return body;
  });
  app.delete('/sandbox/faults', () => {
    faults.clear();
    return {};
  });
  app.post<{ Body?: { code?: number } }>(
    '/sandbox/sockets/close',
    { schema: { body: closeBody } },
    ({ body }) => {
      const sockets = [...app.websocketServer.clients];
      for (const socket of sockets) socket.close(body?.code ?? 4000);
      return { closed: sockets.length };
    },
  );
};
