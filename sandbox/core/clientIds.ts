import type { FastifyInstance } from 'fastify';
import { oncePerWorld } from '../user/oncePerWorld';
import type { World } from './service';

/** Whether servers store the client ids that the app sends with changes. The real servers may not do this. */
export const clientIdSupport = oncePerWorld(() => ({ areKnown: true }));

/** Fields with client ids. */
const names = new Set(['client_order_id', 'client_transfer_id', 'unique_id', 'related_id']);

/**
 * `{ "areKnown": false }` simulates servers that ignore client ids: records don't contain them, and repeated requests are
 * executed again.
 */
export const registerClientIds = (app: FastifyInstance, world: World) => {
  const ownIds = clientIdSupport(world);
  const schema = {
    body: { type: 'object', required: ['areKnown'], properties: { areKnown: { type: 'boolean' } } },
  };
  app.post<{ Body: typeof ownIds }>('/sandbox/own-ids', { schema }, ({ body }) =>
    Object.assign(ownIds, body),
  );
  app.addHook('preSerialization', async (_request, _reply, payload) =>
    ownIds.areKnown
      ? payload
      : JSON.parse(JSON.stringify(payload, (name, value) => (names.has(name) ? undefined : value))),
  );
};
