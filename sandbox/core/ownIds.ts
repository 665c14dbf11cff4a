import type { FastifyInstance } from 'fastify';
import { oncePerWorld } from '../user/oncePerWorld';
import type { World } from './service';

/** Whether the servers know the ids that the app gives to what it changes. Nobody has promised that of the real ones. */
export const ownIdsIn = oncePerWorld(() => ({ areKnown: true }));

/** Where records hold them. */
const names = new Set(['client_order_id', 'client_transfer_id', 'unique_id', 'related_id']);

/**
 * Lets the servers forget them with `{ "areKnown": false }`: no record tells them any more, and what is sent twice is done
 * twice.
 */
export const registerOwnIds = (app: FastifyInstance, world: World) => {
  const ownIds = ownIdsIn(world);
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
