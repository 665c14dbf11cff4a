// Simulates the service for the bot ranking on the home page.

import { demoUserId } from '../core/demoAccount';
import { oncePerWorld } from '../core/oncePerWorld';
import type { Service } from '../core/service';
import type { Holding } from '../exchange/bots/bot';
import { pageOf } from '../exchange/pages';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
  type RequestContext,
} from '../exchange/services/authenticatedRoute';
import { type Ranked, rankedBots, rankOf } from '../exchange/services/published/rankingService';

/** Length of each ranking's period in days. `rota` stands for the return. */
const periods = { ROTA_RANK_24H: '1', ROTA_RANK_7D: '7' };
type Period = keyof typeof periods;
const isPeriod = (value: unknown): value is Period => Object.hasOwn(periods, String(value));

interface WatchedBot {
  id: string;
  period: Period;
}
/** Watched bots by user. A bot can be watched for each period separately. */
const watchlists = oncePerWorld(() => new Map<string, WatchedBot[]>());

/** Initial watchlist of the demo user: the bots of these leaders. One of them has ended. */
const demoList: [leader: string, period: Period][] = [
  ['ranked2', 'ROTA_RANK_7D'],
  ['leader10', 'ROTA_RANK_7D'],
  ['ranked1', 'ROTA_RANK_24H'],
];
const watchlistOf = ({ world, exchange, userId }: PublicRequestContext): WatchedBot[] => {
  if (userId === undefined) return [];
  const watchlist = watchlists(world).get(userId);
  if (watchlist) return watchlist;
  const initialList = userId === demoUserId ? demoList : [];
  const list = initialList.flatMap(([leader, period]) =>
    exchange.holdings.of(leader).map(({ id }) => ({ id, period })),
  );
  watchlists(world).set(userId, list);
  return list;
};

const rowOf = (context: PublicRequestContext, { bot, isFutures, row }: Ranked, period: Period) => ({
  hm_order_id: bot.id,
  hm_order_type: bot.kind.type,
  rota_period: period,
  trade_type: isFutures ? 'futures' : 'spot',
  base: row.base,
  quote: row.quote,
  ...(isFutures && { leverage: row.leverage, trend: row.trend }),
  bot_name: row.bot_name,
  nickname: row.nickname,
  rota: row.rota,
  status: bot.status === 'open' ? 'open' : 'close',
  order_create_time: bot.createTime,
  // Whether the bot is on the watchlist. Copies of it don't count.
  is_user_follow: watchlistOf(context).some((entry) => entry.id === bot.id && entry.period === period),
});

const isOfType = ({ trade_type }: Record<string, string>, isFutures: boolean) =>
  !trade_type || isFutures === (trade_type === 'futures');

const ranking = (context: PublicRequestContext) => {
  const { rota_period } = context.query;
  const period = isPeriod(rota_period) ? rota_period : 'ROTA_RANK_24H';
  const bots = rankedBots(context, periods[period]).filter(
    ({ isGrid, isFutures }) => isGrid && isOfType(context.query, isFutures),
  );
  const { results, next_page_token } = pageOf(bots, context.query);
  return { list: results.map((bot) => rowOf(context, bot, period)), next_page_token };
};

const watchlist = (context: RequestContext) => ({
  list: watchlistOf(context).flatMap(({ id, period }) => {
    const bot: Holding | undefined = context.exchange.holdings.sharedBy(id);
    const ranked = bot && rankOf(context, bot, periods[period]);
    return ranked && isOfType(context.query, ranked.isFutures) ? [rowOf(context, ranked, period)] : [];
  }),
});

const watch = (context: RequestContext) => {
  const { hm_order_id, rota_period: period } = context.body;
  // Rejects the request if the bot isn't shared.
  const { id } = context.exchange.holdings.shared(hm_order_id);
  const list = watchlistOf(context);
  if (isPeriod(period) && !list.some((entry) => entry.id === id && entry.period === period))
    list.unshift({ id, period });
  return {};
};

const unwatch = (context: RequestContext) => {
  const { hm_order_ids, rota_period } = context.body;
  const ids = new Set(Array.isArray(hm_order_ids) ? hm_order_ids.map(String) : []);
  watchlists(context.world).set(
    context.userId,
    watchlistOf(context).filter(({ id, period }) => !ids.has(id) || period !== rota_period),
  );
  return {};
};

/** Grids with the highest returns within a day or a week, and the user's watchlist. */
export const homeRankingService: Service = {
  hosts: ['kolPApi'],
  register: (app, world) => {
    app.get('/homepage/rota_list', optionalAuthRoute(world, ranking));
    app.get('/homepage/rota_follow_list', authenticatedRoute(world, watchlist));
    app.post('/homepage/rota_follow', authenticatedRoute(world, watch));
    app.post('/homepage/rota_unfollow', authenticatedRoute(world, unwatch));
  },
};
