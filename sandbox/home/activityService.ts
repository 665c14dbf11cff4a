// Simulates the service for current promotions.

import { imageUrlFor } from '../community/past/writePast';
import { ok } from '../core/envelope';
import { servicesFor } from '../core/service';
import { day } from '../core/spans';
import { originOf } from '../exchange/services/authenticatedRoute';

export const activityServices = servicesFor({
  expressApiHost: (app) => {
    // `type` is the payment method that gets this badge.
    app.get('/activity/tags', () => ok({ list: [{ type: 'card', id: 1, text: 'New' }] }));
  },
  activityApiHost: (app, { clock }) => {
    // Read once when the routes are registered, so the periods stay fixed while the sandbox's
    // clock moves on. Counted from that moment, the first promotion runs from day -10 to day 20
    // and the second from day -2 to day 5. Both stay in the list after their end.
    const start = Math.floor(clock.now());
    app.get('/activity-api/common/activity_list', (request) => {
      // The image addresses and the first link are absolute, so they are built for each request
      // from its origin.
      const origin = originOf(request);
      return ok({
        list: [
          {
            activity_id: 'stocks',
            title: 'Stocks, as tokens',
            content: 'Apple, Tesla and others, from one dollar on.',
            image: imageUrlFor(origin, 'offer-copy'),
            url: `${origin}/webHost/stocks`,
            start_time: start - 10 * day,
            end_time: start + 20 * day,
          },
          {
            activity_id: 'gold',
            title: 'Gold that a bot trades',
            content: 'Look at what others let run, and begin with theirs.',
            image: imageUrlFor(origin, 'offer-grid'),
            // Links can also be names of the app's pages.
            url: 'BotRankPage',
            start_time: start - 2 * day,
            end_time: start + 5 * day,
          },
        ],
      });
    });
  },
});
