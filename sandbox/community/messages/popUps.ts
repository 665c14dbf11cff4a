import type { Service } from '../../core/service';
import { day } from '../../core/spans';
import type { Question } from '../../exchange/services/authenticatedRoute';
import { oncePerWorld } from '../../user/oncePerWorld';
import { pictureUrl } from '../past/writePast';

/** They lie over the page that a test wants to see: none is there before it is asked for. */
const switches = oncePerWorld(() => ({ since: Infinity }));

/** Offers that the app lays over the page, once each. */
export const popUpsOf = ({ world, origin, exchange }: Question) => {
  const { since } = switches(world);
  if (since > exchange.events.now()) return { list: [] };
  const times = { start_time: since, end_time: since + 7 * day };
  return {
    list: [
      {
        popup_id: 'first-grid',
        title: 'Your first futures grid is on us',
        content: 'We pay for a grid with leverage. What it gains is yours.',
        image: pictureUrl(origin, 'offer-grid'),
        url: `${origin}/webHost/grid-bonus`,
        ...times,
        actions: [{ title: 'Not now' }, { title: 'Take part', url: `${origin}/webHost/grid-bonus` }],
      },
      {
        popup_id: 'ranking',
        title: 'Who has gained most this week?',
        content: 'Look at the bots behind it, and copy one with an amount of your own.',
        image: pictureUrl(origin, 'offer-copy'),
        url: 'BotRankPage',
        ...times,
        actions: [{ title: 'Open the ranking', url: 'BotRankPage' }],
      },
    ],
  };
};

/** Offers something over the app from now on, or no more: `{ "isOn": true }`. */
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
