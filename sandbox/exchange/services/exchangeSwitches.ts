import { orRefuse, Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import type { Item } from '../../market/wire';
import { type Exchange, exchangeOf } from '../exchange';

/** Lets the next transfer into or out of a bot take its time, or fail: `{ "delay": 3000, "end": "error" }`. */
const slowTransfer = ({ holdings }: Exchange, { delay = 3000, end = 'success' }: Item) => {
  if (end !== 'success' && end !== 'error') throw new Refusal(-1, `no transfer ends as ${String(end)}`);
  holdings.slowNextTransfer({ delay: Number(delay), isFailing: end === 'error' });
};
/** Swallows the next messages of the private stream: `{ "channel": "hm_order", "times": 2 }`. */
const loseMessages = ({ stream }: Exchange, { channel, times = 1 }: Item) =>
  stream.lose(String(channel), Number(times));

export const exchangeSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const on = (path: string, act: (exchange: Exchange, body: Item) => void) =>
      app.post<{ Body: Item }>(path, ({ body }) =>
        orRefuse(() => {
          act(exchangeOf(world), body);
          return body;
        }),
      );
    on('/bots/transfer', slowTransfer);
    on('/stream/lose', loseMessages);
  },
};
