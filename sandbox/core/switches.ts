// Lets tests control the time and the faults of the simulated servers.

import type { FastifyInstance } from 'fastify';
import type { Clock } from './clock';
import { type Fault, faultKinds, type Faults } from './faults';
import { closeCode, closeSockets } from './sockets';

/** Times are in milliseconds. */
interface ClockChange {
  /** By default, the current time. */
  time?: number;
  /** Added to `time`. */
  shift?: number;
  /** By default, the clock keeps running or remains frozen. */
  isFrozen?: boolean;
}

const clockBody = {
  type: 'object',
  minProperties: 1,
  additionalProperties: false,
  properties: {
    time: { type: 'integer', minimum: 1 },
    shift: { type: 'integer' },
    isFrozen: { type: 'boolean' },
  },
};
const faultBody = {
  type: 'object',
  required: ['path', 'kind'],
  additionalProperties: false,
  properties: {
    path: { type: 'string', pattern: '^/' },
    kind: { enum: faultKinds },
    code: { type: 'integer' },
    delay: { type: 'integer', minimum: 0 },
    times: { type: 'integer', minimum: 1 },
  },
};
const closeBody = {
  type: ['object', 'null'],
  additionalProperties: false,
  properties: { code: closeCode },
};

/** Registers the routes under `/sandbox/` by which tests control time, faults and connections. */
export const registerSwitches = (app: FastifyInstance, clock: Clock, faults: Faults) => {
  const readClock = () => ({ time: clock.now(), isFrozen: clock.isFrozen() });
  app.get('/sandbox/clock', readClock);
  app.post<{ Body: ClockChange }>('/sandbox/clock', { schema: { body: clockBody } }, ({ body }) => {
    const { time = clock.now(), shift = 0, isFrozen } = body;
    clock.set(time + shift, isFrozen);
    return readClock();
  });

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
    ({ body }) => ({ closed: closeSockets(app, body?.code) }),
  );
};
