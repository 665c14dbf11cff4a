// Simulates the services for published bots on the home page.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import type { Holding } from '../../exchange/bots/bot';
import { pageOf } from '../../exchange/pages';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
} from '../../exchange/services/authenticatedRoute';
import { isExpert } from '../people';
import { botCardToWire, feeds, newsOf } from './feeds';
import { hideBot, moveBot } from './moderation';

const feed = (context: PublicRequestContext) => {
  const { sort = '' } = context.query;
  const entriesOf = Object.hasOwn(feeds, sort) ? feeds[sort] : undefined;
  if (!entriesOf) throw new RejectedRequestError(-1, 'unknown feed');
  // Entries are functions, so that only those of the requested page are converted.
  const { results, next_page_token } = pageOf(entriesOf(context), context.query);
  return { list: results.map((show) => show()), next_page_token };
};

/** Data of each requested bot, by its id. */
const forEachBot =
  (toWire: (context: PublicRequestContext, bot: Holding) => unknown) => (context: PublicRequestContext) => {
    const ids = (context.query.hm_order_ids ?? '').split(',');
    return {
      list: Object.fromEntries(
        ids.flatMap((id) => {
          const bot = context.exchange.holdings.sharedBy(id);
          return bot ? [[id, toWire(context, bot)]] : [];
        }),
      ),
    };
  };

/** Published bots on the home page, and their latest data. */
export const discoverServices: Service[] = [
  {
    hosts: ['kolFApi'],
    register: (app, world) => {
      // The id of the expert who invited the user. No sandbox user has one: experts get their own id, to see the experts' feed.
      app.get(
        '/binding_kol',
        authenticatedRoute(world, ({ userId }) =>
          isExpert(world, userId) ? { binding_kol_id: userId } : {},
        ),
      );
      app.get('/discover_feed', optionalAuthRoute(world, feed));
      // The latest posts and actions of each requested bot.
      app.get(
        '/discover_feed_list',
        optionalAuthRoute(
          world,
          forEachBot((context, bot) => newsOf(context, bot, Number(context.query.limit))),
        ),
      );
      // The current data of each requested bot.
      app.get('/discover_bot_detail', optionalAuthRoute(world, forEachBot(botCardToWire)));
      // For moderators.
      app.post('/setting_top', authenticatedRoute(world, moveBot));
      app.post('/setting_hidden', authenticatedRoute(world, hideBot));
    },
  },
];
