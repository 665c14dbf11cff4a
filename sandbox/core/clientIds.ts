// Simulates servers that ignore the app's client ids.

import type { FastifyInstance } from 'fastify';
import { oncePerWorld } from './oncePerWorld';
import type { World } from './service';

/** Whether servers store the client ids that the app sends with changes. The real servers may not do this. */
export const clientIdSupport = oncePerWorld(() => ({ areKnown: true }));

/** Fields that contain client ids. `unique_id` and `related_id` can also contain ids of the servers. */
const clientIdFields = new Set(['client_order_id', 'client_transfer_id', 'unique_id', 'related_id']);

/**
 * `{ "areKnown": false }` simulates servers that ignore client ids: records don't contain them, and `exchange.once` executes
 * repeated requests again.
 */
export const registerClientIds = (app: FastifyInstance, world: World) => {
  const support = clientIdSupport(world);
  const schema = {
    body: { type: 'object', required: ['areKnown'], properties: { areKnown: { type: 'boolean' } } },
  };
  app.post<{ Body: typeof support }>('/sandbox/own-ids', { schema }, ({ body }) =>
    Object.assign(support, body),
  );
  app.addHook('preSerialization', async (_request, _reply, payload) =>
    support.areKnown
      ? payload
      : JSON.parse(JSON.stringify(payload, (name, value) => (clientIdFields.has(name) ? undefined : value))),
  );
};
