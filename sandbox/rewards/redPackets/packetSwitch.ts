// Lets tests open red packets as other simulated users.

import { respondInEnvelope } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { leaders } from '../../exchange/demo/leaders';
import { exchangeOf } from '../../exchange/exchange';

interface OpenRequest {
  gift_box_token: string;
  times?: number;
}

/** Sandbox switch that lets other users open a packet: `{ "gift_box_token": "THANKSTEAM22", "times": 2 }`. */
export const packetSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = { gift_box_token: { type: 'string' }, times: { type: 'integer', minimum: 1 } };
    const body = { type: 'object', required: ['gift_box_token'], additionalProperties: false, properties };
    app.post<{ Body: OpenRequest }>(
      '/red-packets/take',
      { schema: { body } },
      ({ body: { gift_box_token, times = 1 } }) =>
        respondInEnvelope(() => {
          const exchange = exchangeOf(world);
          exchange.catchUp();
          const { senderId, taken } = exchange.packets.find(gift_box_token);
          // The other users are the leaders of the demo data.
          const openers = leaders.filter(
            ({ userId }) => userId !== senderId && !taken.some((share) => share.userId === userId),
          );
          const results = openers
            .slice(0, times)
            .map(({ userId }) => exchange.packets.open(gift_box_token, userId));
          exchange.stream.flush();
          return { results };
        }),
    );
  },
};
