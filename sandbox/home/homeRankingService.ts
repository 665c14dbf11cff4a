import { demoId } from '../core/demoAccount';
import type { Service } from '../core/service';
import type { Holding } from '../exchange/bots/bot';
import { pageOf } from '../exchange/pages';
import {
  type Asked,
  authenticatedRoute,
  optionalAuthRoute,
  type Question,
} from '../exchange/services/authenticatedRoute';
import { type Ranked, rankedBots, rankOf } from '../exchange/services/published/rankingService';
import { oncePerWorld } from '../user/oncePerWorld';

/** By how many days each period looks back. */
const periods = { ROTA_RANK_24H: '1', ROTA_RANK_7D: '7' };
type Period = keyof typeof periods;
const isPeriod = (value: unknown): value is Period => Object.hasOwn(periods, String(value));

interface Watched {
  id: string;
  period: Period;
}
/** Whom users watch. The same bot can be watched for a day and for a week. */
const watchlists = oncePerWorld(() => new Map<string, Watched[]>());

/** The demo user has found some before, of which one has ended since. */
const demoList: [leader: string, period: Period][] = [
  ['ranked2', 'ROTA_RANK_7D'],
  ['leader10', 'ROTA_RANK_7D'],
  ['ranked1', 'ROTA_RANK_24H'],
];
const watchedBy = ({ world, exchange, userId }: Question): Watched[] => {
  if (userId === undefined) return [];
  const known = watchlists(world).get(userId);
  if (known) return known;
  const first = userId === demoId ? demoList : [];
  const list = first.flatMap(([leader, period]) =>
    exchange.holdings.of(leader).map(({ id }) => ({ id, period })),
  );
  watchlists(world).set(userId, list);
  return list;
};

const rowOf = (asked: Question, { bot, isFutures, row }: Ranked, period: Period) => ({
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
  is_user_follow: watchedBy(asked).some((one) => one.id === bot.id && one.period === period),
});

const isOfType = ({ trade_type }: Record<string, string>, isFutures: boolean) =>
  !trade_type || isFutures === (trade_type === 'futures');

const ranking = (asked: Question) => {
  const { rota_period } = asked.query;
  const period = isPeriod(rota_period) ? rota_period : 'ROTA_RANK_24H';
  const bots = rankedBots(asked, periods[period]).filter(
    ({ isGrid, isFutures }) => isGrid && isOfType(asked.query, isFutures),
  );
  const { results, next_page_token } = pageOf(bots, asked.query);
  return { list: results.map((bot) => rowOf(asked, bot, period)), next_page_token };
};

const watchlist = (asked: Asked) => ({
  list: watchedBy(asked).flatMap(({ id, period }) => {
    const bot: Holding | undefined = asked.exchange.holdings.sharedBy(id);
    const ranked = bot && rankOf(asked, bot, periods[period]);
    return ranked && isOfType(asked.query, ranked.isFutures) ? [rowOf(asked, ranked, period)] : [];
  }),
});

const watch = (asked: Asked) => {
  const { hm_order_id, rota_period: period } = asked.body;
  const { id } = asked.exchange.holdings.shared(hm_order_id);
  const list = watchedBy(asked);
  if (isPeriod(period) && !list.some((one) => one.id === id && one.period === period))
    list.unshift({ id, period });
  return {};
};

const unwatch = (asked: Asked) => {
  const { hm_order_ids, rota_period } = asked.body;
  const ids = new Set(Array.isArray(hm_order_ids) ? hm_order_ids.map(String) : []);
  watchlists(asked.world).set(
    asked.userId,
    watchedBy(asked).filter(({ id, period }) => !ids.has(id) || period !== rota_period),
  );
  return {};
};

/** The grids that have gained most within a day or a week, and those that a user watches. */
export const homeRankingService: Service = {
  hosts: ['kolPApi'],
  register: (app, world) => {
    app.get('/homepage/rota_list', optionalAuthRoute(world, ranking));
    app.get('/homepage/rota_follow_list', authenticatedRoute(world, watchlist));
    app.post('/homepage/rota_follow', authenticatedRoute(world, watch));
    app.post('/homepage/rota_unfollow', authenticatedRoute(world, unwatch));
  },
};
