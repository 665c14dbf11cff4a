// Lets tests change simulated prices.

import { ok } from '../core/envelope';
import type { Service } from '../core/service';

const body = {
  type: 'object',
  required: ['coin', 'factor'],
  additionalProperties: false,
  properties: { coin: { type: 'string' }, factor: { type: 'number', exclusiveMinimum: 0 } },
};

/** Multiplies a coin's price from the next second on. `{ "coin": "BTC", "factor": 0.9 }` lowers it by 10%. */
export const priceSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, { clock, market }) => {
    app.post<{ Body: { coin: string; factor: number } }>('/price', { schema: { body } }, (request) => {
      market.stepCoin(request.body.coin, request.body.factor, clock.now());
      return ok({});
    });
  },
};
