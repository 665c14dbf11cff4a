import { orRefuse, Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import type { Item } from '../../market/wire';
import { exchangeOf } from '../exchange';

/** Lets the next transfer into or out of a bot take its time, or fail: `{ "delay": 3000, "end": "error" }`. */
export const botSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.post<{ Body: Item }>('/bots/transfer', ({ body: { delay = 3000, end = 'success' } }) =>
      orRefuse(() => {
        if (end !== 'success' && end !== 'error') throw new Refusal(-1, `no transfer ends as ${String(end)}`);
        exchangeOf(world).holdings.slowNextTransfer({ delay: Number(delay), isFailing: end === 'error' });
        return {};
      }),
    );
  },
};
