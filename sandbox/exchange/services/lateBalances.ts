// Simulates balances that are missing in the total.

import { oncePerWorld } from '../../core/oncePerWorld';
import type { Service } from '../../core/service';
import { type BalancePart, balanceParts } from '../balances/balances';

/** The parts that are currently missing in total balances, as if their service didn't respond in time. */
export const missingBalanceParts = oncePerWorld((): { current: readonly BalancePart[] } => ({ current: [] }));

/** Simulates late parts of total balances: `{ "parts": ["bot_account"] }`. An empty list ends this. */
export const lateBalanceSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = { parts: { type: 'array', items: { enum: balanceParts } } };
    app.post<{ Body: { parts: BalancePart[] } }>(
      '/balances/late',
      { schema: { body: { type: 'object', required: ['parts'], additionalProperties: false, properties } } },
      ({ body }) => {
        missingBalanceParts(world).current = body.parts;
        return body;
      },
    );
  },
};
