import type { Service } from '../../core/service';
import { oncePerWorld } from '../../user/oncePerWorld';
import { type BalancePart, balanceParts } from '../balances/balances';

/** Which parts of all balances are missing now, because the service that counts them is late. */
export const lateParts = oncePerWorld((): { now: readonly BalancePart[] } => ({ now: [] }));

/** Lets parts of all balances be late: `{ "parts": ["bot_account"] }`; an empty list brings them back. */
export const lateBalanceSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = { parts: { type: 'array', items: { enum: balanceParts } } };
    app.post<{ Body: { parts: BalancePart[] } }>(
      '/balances/late',
      { schema: { body: { type: 'object', required: ['parts'], additionalProperties: false, properties } } },
      ({ body }) => {
        lateParts(world).now = body.parts;
        return body;
      },
    );
  },
};
