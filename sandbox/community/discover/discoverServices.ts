import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import type { Holding } from '../../exchange/bots/bot';
import { pageOf } from '../../exchange/pages';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type Question,
} from '../../exchange/services/authenticatedRoute';
import { isExpert } from '../people';
import { feeds, listedToWire, newsOf } from './feeds';
import { hideBot, moveBot } from './moderation';

const feed = (asked: Question) => {
  const { sort = '' } = asked.query;
  const entriesOf = Object.hasOwn(feeds, sort) ? feeds[sort] : undefined;
  if (!entriesOf) throw new Refusal(-1, 'unknown feed');
  const { results, next_page_token } = pageOf(entriesOf(asked), asked.query);
  return { list: results.map((show) => show()), next_page_token };
};

/** Something of each bot that was asked about, by its id. */
const byBot = (tell: (asked: Question, bot: Holding) => unknown) => (asked: Question) => {
  const ids = (asked.query.hm_order_ids ?? '').split(',');
  return {
    list: Object.fromEntries(
      ids.flatMap((id) => {
        const bot = asked.exchange.holdings.sharedBy(id);
        return bot ? [[id, tell(asked, bot)]] : [];
      }),
    ),
  };
};

/** What the home page shows of others' bots, and how those on the screen do. */
export const discoverServices: Service[] = [
  {
    hosts: ['kolFApi'],
    register: (app, world) => {
      app.get(
        '/binding_kol',
        authenticatedRoute(world, ({ userId }) =>
          isExpert(world, userId) ? { binding_kol_id: userId } : {},
        ),
      );
      app.get('/discover_feed', optionalAuthRoute(world, feed));
      app.get(
        '/discover_feed_list',
        optionalAuthRoute(
          world,
          byBot((asked, bot) => newsOf(asked, bot, Number(asked.query.limit))),
        ),
      );
      app.get('/discover_bot_detail', optionalAuthRoute(world, byBot(listedToWire)));
      app.post('/setting_top', authenticatedRoute(world, moveBot));
      app.post('/setting_hidden', authenticatedRoute(world, hideBot));
    },
  },
];
