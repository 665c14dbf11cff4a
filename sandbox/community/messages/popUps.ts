// Simulates pop-ups with offers.

import { gridBonusLink } from '../../app/webService';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import type { PublicRequestContext } from '../../exchange/services/authenticatedRoute';
import { imageUrlFor } from '../past/writePast';

/** Off by default, because pop-ups would cover the pages under test. */
const switches = oncePerWorld(() => ({ since: Infinity }));

/** Pop-ups with offers. The app shows each of them once. `drawOffers` creates their images. */
export const popUpsOf = ({ world, origin, exchange }: PublicRequestContext) => {
  const { since } = switches(world);
  if (since > exchange.events.now()) return { list: [] };
  const times = { start_time: since, end_time: since + 7 * day };
  return {
    list: [
      {
        popup_id: 'first-grid',
        title: 'Your first futures grid is on us',
        content: 'We pay for a grid with leverage. What it gains is yours.',
        image: imageUrlFor(origin, 'offer-grid'),
        url: gridBonusLink(origin),
        ...times,
        actions: [{ title: 'Not now' }, { title: 'Take part', url: gridBonusLink(origin) }],
      },
      {
        popup_id: 'ranking',
        title: 'Who has gained most this week?',
        content: 'Look at the bots behind it, and copy one with an amount of your own.',
        image: imageUrlFor(origin, 'offer-copy'),
        // Pages of the app are given by name, all others by address.
        url: 'BotRankPage',
        ...times,
        actions: [{ title: 'Open the ranking', url: 'BotRankPage' }],
      },
    ],
  };
};

/** Sandbox switch that turns pop-ups on or off: `{ "isOn": true }`. */
export const popUpSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const properties = { isOn: { type: 'boolean' } };
    app.post<{ Body: { isOn: boolean } }>(
      '/home/pop-ups',
      { schema: { body: { type: 'object', required: ['isOn'], additionalProperties: false, properties } } },
      ({ body }) => {
        switches(world).since = body.isOn ? world.clock.now() : Infinity;
        return body;
      },
    );
  },
};
