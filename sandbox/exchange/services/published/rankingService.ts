// Simulates the rankings of published bots.

import { oncePerWorld } from '../../../core/oncePerWorld';
import type { Service } from '../../../core/service';
import { day, minute } from '../../../core/spans';
import { type Holding, recordOf } from '../../bots/bot';
import { chartOf } from '../../bots/botChart';
import type { Exchange } from '../../exchange';
import { pageOf } from '../../pages';
import { type PublicRequestContext, publicRoute } from '../authenticatedRoute';
import { returnsOf } from './returnsOf';

/** Every fourth point of a chart is enough for a sparkline. */
const curveStep = 4;

const toRanked = (exchange: Exchange, holding: Holding, period: string) => {
  const { id, kind, pair, names, share, createTime } = holding;
  const chart = chartOf(exchange, holding, { period });
  const { leverage, trend } = recordOf(holding);
  // `rota` is a fraction: 0.05 means 5%. Without a period, it counts from the start of the bot, when its profit was 0.
  const rota = Number(returnsOf(chart, period ? undefined : 0).rate);
  return {
    bot: holding,
    isFutures: pair.kind !== 'spot',
    isGrid: ['grid_v5', 'future_grid_v4'].includes(kind.type),
    days: (exchange.events.now() - createTime) / day,
    percent: rota * 100,
    copies: exchange.holdings.followersOf(id).length,
    /** The bot as sent to the app. The fields above only filter and sort the rankings. */
    row: {
      hm_order_id: id,
      hm_order_type: kind.type,
      base: pair.base,
      quote: pair.quote,
      order_create_time: createTime,
      bot_name: names.bot_name,
      nickname: share?.settings.nickname,
      rota: String(rota),
      copy_count: exchange.holdings.followersOf(id).length,
      leverage,
      trend,
      curve: chart.filter((_, i) => i % curveStep === 0).map(({ total_profit }) => total_profit),
    },
  };
};
export type Ranked = ReturnType<typeof toRanked>;

/** Rankings by period. Cached for a minute, as they need the chart of each bot. */
const cachedRankings = oncePerWorld(() => new Map<string, { until: number; bots: Ranked[] }>());
const rankBots = ({ exchange, world }: PublicRequestContext, period: string): Ranked[] => {
  const now = exchange.events.now();
  const cached = cachedRankings(world).get(period);
  if (cached && now < cached.until) return cached.bots;
  const bots = exchange.holdings
    .allShared()
    .filter(({ status, share }) => status === 'open' && share?.isListed)
    .map((holding) => toRanked(exchange, holding, period))
    .toSorted((a, b) => b.percent - a.percent);
  cachedRankings(world).set(period, { until: now + minute, bots });
  return bots;
};

/**
 * Bots that all users can copy, by highest return. `period` is a number of days, or empty for the return since their start. The
 * ranking can be cached, so it may contain bots that have ended or were hidden by moderators: these are left out here.
 */
export const rankedBots = (context: PublicRequestContext, period = ''): Ranked[] =>
  rankBots(context, period).filter(({ bot }) => bot.status === 'open' && !bot.share?.isHidden);

/** Ranking data of one bot, also if it has ended. */
export const rankOf = (context: PublicRequestContext, holding: Holding, period = ''): Ranked =>
  rankBots(context, period).find(({ bot }) => bot === holding) ?? toRanked(context.exchange, holding, period);

const page = <Row>(rows: readonly Row[], { next_page_token: page_token, limit }: Record<string, string>) => {
  const { results: list, next_page_token } = pageOf(rows, { page_token, limit });
  return { list, next_page_token };
};

/** Whether a value is within the limits of a query. An `end` of 0 means that there is no upper limit. */
const isWithin = (value: number, start = '0', end = '0') => {
  const [min, max] = [Number(start), Number(end)];
  // Without any limits, negative values are accepted, too.
  if (!min && !max) return true;
  return value >= min && (!max || value < max);
};

/** Grids only. The limits are in days of `runtime`, and in percent of `rota`. */
const listByReturn = (context: PublicRequestContext) => {
  const { runtime_start, runtime_end, rota_start, rota_end } = context.query;
  const bots = rankedBots(context).filter(
    ({ isGrid, days, percent }) =>
      isGrid && isWithin(days, runtime_start, runtime_end) && isWithin(percent, rota_start, rota_end),
  );
  return page(
    bots.map(({ row }) => row),
    context.query,
  );
};

/** The most profitable pairs, each with its best bot. */
const listByMarket = (context: PublicRequestContext) => {
  const { record_type = 'all', period } = context.query;
  const bots = rankedBots(context, period === '1D' ? '1' : '').filter(
    ({ isFutures }) => record_type === 'all' || isFutures === (record_type === 'futures'),
  );
  const pairs = new Map<string, Ranked[]>();
  for (const bot of bots) {
    const symbol = `${bot.row.base}/${bot.row.quote}`;
    pairs.set(symbol, [...(pairs.get(symbol) ?? []), bot]);
  }
  const rows = [...pairs.values()].flatMap((botsOfPair) => {
    // The bots are sorted by return.
    const [best] = botsOfPair;
    const profitableCount = botsOfPair.filter(({ percent }) => percent > 0).length;
    return best ? [{ ...best.row, bot_count: botsOfPair.length, gaining_count: profitableCount }] : [];
  });
  return page(rows, context.query);
};

const listByCopies = (context: PublicRequestContext) =>
  page(
    rankedBots(context)
      .toSorted((a, b) => b.copies - a.copies)
      .map(({ row }) => row),
    context.query,
  );

/** Rankings of bots that all users can copy. */
export const rankingService: Service = {
  hosts: ['kolPApi'],
  register: (app, world) => {
    app.get('/ranking/rota_list', publicRoute(world, listByReturn));
    app.get('/ranking/market_list', publicRoute(world, listByMarket));
    app.get('/ranking/order_list', publicRoute(world, listByCopies));
  },
};
