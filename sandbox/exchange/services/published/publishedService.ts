// Simulates the service for published bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { imageUrlFor } from '../../../community/past/writePast';
import { personToWire } from '../../../community/people';
import { servicesFor } from '../../../core/service';
import { day } from '../../../core/spans';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Holding, investedIn, recordOf } from '../../bots/bot';
import { chartOf, overviewOf } from '../../bots/botChart';
import { readBot } from '../../bots/botRecords';
import {
  copyOf as createCopyRequest,
  hidesParameters,
  leaderRelationOf,
  withoutParametersAndCoins,
} from '../../bots/copies';
import type { Exchange } from '../../exchange';
import { ratioOf } from '../../kinds/copy/copyBot';
import { formatMoney, money, parseMoney, sumOf } from '../../money';
import { pageOf } from '../../pages';
import {
  authenticatedRoute,
  idempotent,
  optionalAuthRoute,
  type PublicRequestContext,
  publicRoute,
  type RequestContext,
} from '../authenticatedRoute';
import { toPublicRecord } from './copyService';

/** Coins that a bot or its copies trade. */
const coinsOf = (holding: Holding): unknown[] => {
  const { kind, pair, share } = holding;
  const ownCoins = kind.type === 'smart_rebalance' ? jsonObjectsIn(recordOf(holding).portfolio) : [pair];
  return (share?.coins ?? ownCoins).map(({ base }) => base);
};

/** Default name of a bot that its owner has not named. */
const defaultNameOf = ({ base, quote }: Holding['pair'], coins: readonly unknown[]) => {
  if (coins.length > 1) return coins.join(', ');
  // "USDT.PERP/BTC" is shown as "BTC/USDT".
  const isCoinMargined = base === 'USDT.PERP';
  return isCoinMargined ? `${quote}/USDT` : `${base.replace('.PERP', '')}/${quote}`;
};

/** Public record of a shared bot. */
export const publishedToWire = (
  { exchange, userId: readerId }: Pick<PublicRequestContext, 'exchange' | 'userId'>,
  holding: Holding,
) => {
  const { id, kind, pair, names, createTime, userId, share } = holding;
  const copies = exchange.holdings.followersOf(id);
  const coins = coinsOf(holding);
  return {
    hm_order_id: id,
    hm_order_type: kind.type,
    user_id: userId,
    bot_name: names.bot_name ?? defaultNameOf(pair, coins),
    investment_token: pair.quote,
    base_list: coins,
    order_param_option: { investment_ratio: share?.coins },
    order_create_time: createTime,
    precision: 2,
    /** Whether the reading user has a running copy. */
    is_copy_trade: copies.some((copy) => copy.userId === readerId && copy.status === 'open'),
    invest_num: copies.length,
    invest_num_amount: formatMoney(sumOf(copies, investedIn)),
    // The time until which copies follow the bot's signals. 0: no limit.
    signal_expired_at: 0,
    is_top: share?.isOnTop === true,
    is_hidden: share?.isHidden === true,
  };
};

/** User id for public lists of copies, which don't reveal who owns them. */
export const maskUserId = (userId: string) => `${userId.slice(0, 2)}****`;

const sharedBotOf = ({ exchange, query, body }: PublicRequestContext) =>
  exchange.holdings.shared(query.hm_order_id ?? body.hm_order_id);

/** Running strategies of a leader, which a copy can start with. */
const strategiesOf = (context: PublicRequestContext) => {
  const strategies = sharedBotOf(context).parts.filter(({ status }) => status === 'open');
  return {
    list: strategies.map((strategy) => {
      const { trend, leverage } = recordOf(strategy);
      const { id, kind, pair } = strategy;
      return {
        hm_order_id: id,
        hm_order_type: kind.type,
        base: pair.base,
        quote: pair.quote,
        ratio: formatMoney(ratioOf(strategy)),
        trend,
        leverage,
      };
    }),
  };
};

/** Public lists of a shared bot. Lists with trade prices are empty if the leader hides the settings. */
const publicLists: Record<string, { hasPrices: boolean }> = {
  history_chart: { hasPrices: false },
  daily_profit: { hasPrices: false },
  daily_profit_detail: { hasPrices: true },
  signal_history: { hasPrices: false },
  paired_exchange_orders: { hasPrices: true },
};
const publicList = (list: string) => (context: PublicRequestContext) => {
  const bot = sharedBotOf(context);
  const isWithoutTrades = publicLists[list]?.hasPrices && hidesParameters(bot);
  // The name of this parameter depends on the list.
  const { next_page_token: page_token = context.query.page_token, ...query } = context.query;
  return readBot(
    context.exchange,
    isWithoutTrades ? { ...bot, history: { ...bot.history, trades: [] } } : bot,
    list,
    page_token === undefined ? query : { ...query, page_token },
  );
};

/** History of a bot: rebalancings for a portfolio bot, changes by the leader for all others. */
const historyOf = (
  { bot, changes }: Holding,
  hidesSettings: boolean,
): { time: unknown; payload: JsonObject }[] => {
  const page = bot.lists?.rebalance_records?.({ limit: 'Infinity' });
  if (isJsonObject(page))
    return jsonObjectsIn(page.results).map(({ detail, adjust_investment_amount, ...record }) => ({
      time: record.create_time,
      payload: {
        ...record,
        amount: adjust_investment_amount ?? '0',
        nominal_amount: '0',
        portfolio: hidesSettings ? [] : detail,
      },
    }));
  return changes.toReversed().map(({ time, action, body }) => {
    // Some bot types send stops as a plain list.
    const {
      client_order_id: _id,
      unique_id: _uniqueId,
      ...params
    } = Array.isArray(body) ? { list: body } : body;
    return { time, payload: { action, ...(hidesSettings ? withoutParametersAndCoins(params) : params) } };
  });
};

/** The leader's changes, without the changed settings if these are hidden. */
const operationsOf = (context: PublicRequestContext) => {
  const bot = sharedBotOf(context);
  const { results, next_page_token } = pageOf(historyOf(bot, hidesParameters(bot)), context.query);
  return {
    list: results.map(({ time, payload }) => ({ timestamp: time, hm_order_type: bot.kind.type, payload })),
    next_page_token,
  };
};

/** The user's own copies of a shared bot, the newest first. */
const ownCopies = ({ exchange, userId, query }: RequestContext) =>
  exchange.holdings
    .followersOf(query.hm_order_id ?? '')
    .filter((copy) => copy.userId === userId)
    .filter(({ id }) => !query.copy_trade_hm_order_id || id === query.copy_trade_hm_order_id)
    .toReversed()
    .map(exchange.holdings.toWire);

/** Profit and investment of a bot. */
const profitAndInvestmentOf = (exchange: Exchange, holding: Holding) => {
  const { total_profit, investment = '0' } = overviewOf(exchange, holding, {});
  return { profit: money(total_profit), invested: money(investment) };
};

type ChartPoint = ReturnType<typeof chartOf>[number];
type Chart = Pick<ChartPoint, 'investment' | 'extra_margin' | 'total_profit' | 'quote_price'>[];

/**
 * Return over the period of a chart, and the maximum drawdown in it. 0.05 means 5%. `profitBefore` is the total profit at the
 * start of the period.
 */
export const returnsOf = (chart: Chart, profitBefore = Number(chart[0]?.total_profit)) => {
  const [first, last] = [chart[0], chart.at(-1)];
  const profit = Number(last?.total_profit) - profitBefore;
  const rate = profit / (Number(last?.investment) + Number(last?.extra_margin) || 1);
  // Calculated from returns, so that deposits and withdrawals don't count as profit or loss.
  let [value, peak, drawdown] = [1, 1, 0];
  for (const [i, { investment, extra_margin, total_profit }] of chart.entries()) {
    const previousProfit = Number(chart[i - 1]?.total_profit ?? profitBefore);
    const capital = Number(investment) + Number(extra_margin) + previousProfit;
    if (capital > 0) value *= 1 + (Number(total_profit) - previousProfit) / capital;
    peak = Math.max(peak, value);
    drawdown = Math.max(drawdown, 1 - value / peak);
  }
  // Also includes price changes of the quote coin.
  const inDollars = ((1 + rate) * Number(last?.quote_price)) / Number(first?.quote_price) - 1;
  return { rate: rate.toFixed(6), drawdown: drawdown.toFixed(6), inDollars: inDollars.toFixed(6) };
};

/** Periods by their names in the response, in days. */
const periods = { seven_day: '7', thirty_day: '30', half_year: '180' };
const dollarCoins: ReadonlySet<string> = new Set(['USDT', 'USDC']);

/** Returns of a bot. `rota` is the total return, `ror` the one of a period, and `mdd` the maximum drawdown. */
const performanceOf = (context: PublicRequestContext) => {
  const { exchange } = context;
  const bot = sharedBotOf(context);
  const { kind, pair, createTime, closeTime } = bot;
  const chart = chartOf(exchange, bot, {});
  const totalReturns = returnsOf(chart, 0);
  // Returns are relative to an investment in the quote coin. For these spot grids, if the quote coin isn't a dollar
  // coin, as in ETH/BTC, the response also contains the returns in dollars.
  const hasDollarReturns = ['gridV4', 'grid_v5'].includes(kind.type) && !dollarCoins.has(pair.quote);
  const periodReturns = Object.entries(periods).map(([name, period]) => {
    const { rate, drawdown, inDollars } = returnsOf(chartOf(exchange, bot, { period }));
    return {
      [`${name}_ror`]: rate,
      [`${name}_mdd`]: drawdown,
      ...(hasDollarReturns && { [`${name}_ror_usdt`]: inDollars }),
    };
  });
  const years = Math.max(1, ((closeTime || exchange.events.now()) - createTime) / day) / 365;
  const rate = Number(totalReturns.rate);
  return {
    // A loss is compounded, as it can't exceed the investment.
    apr: (rate < 0 ? Math.max(0, 1 + rate) ** (1 / years) - 1 : rate / years).toFixed(6),
    rota: totalReturns.rate,
    mdd: totalReturns.drawdown,
    total_income: chart.at(-1)?.total_profit,
    ...(hasDollarReturns && { rota_usdt: totalReturns.inDollars }),
    ...Object.assign({}, ...periodReturns),
  };
};

/** Copies of a bot with the highest investment or profit. */
const rankingBy = (criterion: 'invested' | 'profit') => (context: PublicRequestContext) => ({
  list: context.exchange.holdings
    .followersOf(sharedBotOf(context).id)
    .map((copy) => ({ copy, ...profitAndInvestmentOf(context.exchange, copy) }))
    .toSorted((a, b) => Number(b[criterion] - a[criterion]))
    .slice(0, Number(context.query.limit) || 20)
    .map(({ copy, invested, profit }, i) => ({
      rank: i + 1,
      user_id: maskUserId(copy.userId),
      investment_amount: formatMoney(invested),
      profit: formatMoney(profit),
      investment_token: copy.pair.quote,
    })),
});

/** Settings that a copy's user can choose. */
const copySettings: ReadonlySet<string> = new Set([
  'leverage',
  'compound',
  'profit_stop_ratio',
  'loss_stop_ratio',
  'profit_stop_amount',
  'loss_stop_amount',
  'signal_param',
  'follow_type',
  'once_amount',
  'sub_order_ids',
]);
/** The amount that can still be invested in a bot with limited capacity. */
const capacityOf = ({ holdings }: Exchange, { id, kind: { maxTotalInvestment } }: Holding): JsonObject => {
  if (maxTotalInvestment === undefined) return {};
  const copies = holdings.followersOf(id).filter(({ status }) => status === 'open');
  const remaining = maxTotalInvestment - sumOf(copies, investedIn);
  return { invest_max: formatMoney(remaining > 0n ? remaining : 0n) };
};

const [openPath, investInPath] = ['/order_action/open', '/order_action/invest_in'];
/**
 * Prepares the request that copies a shared bot. The app then sends it. `copy_hm_order_id` is the leader's bot, but for
 * `invest_in` the user's own.
 */
const describeAction = ({ exchange, body }: PublicRequestContext) => {
  const { action, copy_hm_order_id, hm_order_type, amount, ...sentSettings } = body;
  // Additional purchase of a running savings plan.
  if (action === 'invest_in')
    return { method: 'POST', path: investInPath, payload: { hm_order_id: copy_hm_order_id, amount } };
  if (action !== 'open')
    throw new RejectedRequestError(-1, `the sandbox can't ${String(action)} a published bot`);
  const leader = exchange.holdings.shared(copy_hm_order_id);
  const allowedSettings = Object.entries(sentSettings).filter(
    ([name, value]) => copySettings.has(name) && value !== undefined,
  );
  const request = createCopyRequest(leader, formatMoney(parseMoney(amount) ?? 0n));
  // Rejects a bot that has ended, unless its leader allows late copies.
  leaderRelationOf(request, () => leader);
  const { copy_from, copy_type, quote, base: defaultBase, ...copyRequest } = request;
  // The user can choose one of the leader's coins.
  const base = leader.share?.coins?.find((coin) => coin.base === sentSettings.base)?.base ?? defaultBase;
  const capacity = capacityOf(exchange, leader);
  const hm_order_data = { ...copyRequest, base, quote, ...capacity, ...Object.fromEntries(allowedSettings) };
  const payload = { hm_order_type, copy_from, copy_type, base, quote, hm_order_data };
  return { method: 'POST', path: openPath, payload };
};
/** Starts a copy with the request that `describeAction` has prepared. */
const startCopy = (context: RequestContext) =>
  idempotent(context, { action: 'copy published' }, () => {
    const { exchange, userId, body } = context;
    const leader = exchange.holdings.shared(body.copy_from);
    const { type } = leader.kind;
    const { hm_order_data, ...details } = body;
    const bot = exchange.holdings.create(userId, type, {
      ...(isJsonObject(hm_order_data) && hm_order_data),
      ...details,
      copy_type: 'copy_trade',
    });
    return { action_id: `action-${bot.id}`, hm_order_id: bot.id, hm_order_type: type };
  });

/** An additional purchase of a savings plan. */
const buyOnce = (context: RequestContext) =>
  idempotent(context, { action: 'invest in' }, () => {
    const { exchange, userId, body } = context;
    const { hm_order_id, amount } = body;
    const result = exchange.holdings.act(userId, hm_order_id, 'transfer', { direction: 'in', amount });
    return { action_id: isJsonObject(result) && result.transfer_id, hm_order_id };
  });
const statusTexts: Record<string, string> = { success: 'finished', error: 'failed' };
/** Status of an additional purchase, which the app polls. */
const purchaseOf = ({ exchange, userId, query }: RequestContext) => {
  const { transfers } = exchange.holdings.find(userId, query.hm_order_id).history;
  const transfer = transfers.find(({ transfer_id }) => transfer_id === query.action_id);
  if (!transfer) throw new RejectedRequestError(-1, 'unknown action');
  return { status: statusTexts[transfer.status] ?? 'running' };
};

/** Shared lock-fund grids, whose `cate_type` is "eb", with their latest profits. */
const lockFunds = ({ exchange }: PublicRequestContext) =>
  exchange.holdings
    .allShared()
    .filter(
      ({ request, status, share }) => request.cate_type === 'eb' && status === 'open' && !share?.isHidden,
    )
    .map((holding) => {
      const { id, kind, pair, names, share, createTime, history } = holding;
      const { profit, invested } = profitAndInvestmentOf(exchange, holding);
      return {
        hm_order_id: id,
        hm_order_type: kind.type,
        base: pair.base,
        quote: pair.quote,
        bot_name: names.bot_name,
        nickname: share?.settings.nickname,
        order_create_time: createTime,
        investment_token: pair.quote,
        investment_amount: formatMoney(invested),
        total_profit: formatMoney(profit),
        rota: returnsOf(chartOf(exchange, holding, {}), 0).rate,
        copy_count: exchange.holdings.followersOf(id).length,
        latest_profits: history.earned
          .slice(-10)
          .toReversed()
          .map(({ time, amount }) => ({ time, profit: formatMoney(amount) })),
      };
    });

/** Public data of shared bots, and requests to copy them. */
export const publishedServices = servicesFor({
  kolTApi: (app, world) => {
    const get = (path: string, handler: (context: PublicRequestContext) => unknown) =>
      app.get(path, publicRoute(world, handler));
    app.get(
      '/copy_trade_list',
      authenticatedRoute(world, (context) => ({ results: ownCopies(context) })),
    );
    app.get('/copy_trade_list_v2', authenticatedRoute(world, ownCopies));
    app.post('/order_action', publicRoute(world, describeAction));
    app.post(openPath, authenticatedRoute(world, startCopy));
    app.post(investInPath, authenticatedRoute(world, buyOnce));
    app.get('/enhanced_aip/transfer_info', authenticatedRoute(world, purchaseOf));
    get('/trading_bot/detail', (context) => toPublicRecord(context.exchange, sharedBotOf(context)));
    get('/trading_bot/overview', performanceOf);
    get('/trading_bot/opening_sub_order_list', strategiesOf);
    for (const list of Object.keys(publicLists)) get(`/trading_bot/${list}`, publicList(list));
    get('/trading_bot/operation_list', operationsOf);
    get('/copy_trade_investment_ranking', rankingBy('invested'));
    get('/copy_trade_profit_ranking', rankingBy('profit'));
    get('/eb_lock_fund/list', lockFunds);
  },
  kolFApi: (app, world) => {
    app.get(
      '/order_feed_list/trading_bot_order',
      optionalAuthRoute(world, (context) => {
        const bot = sharedBotOf(context);
        const { head_path } = personToWire(world, bot.userId);
        const { origin } = context;
        return {
          ...publishedToWire(context, bot),
          ...(head_path && { head_path }),
          // Promotes dual investments.
          ...(bot.kind.type === 'dual_auto' && {
            banner_info: {
              img_url: imageUrlFor(origin, 'offer-earn'),
              page: `${origin}/webHost/stocks`,
              page_type: 'web',
            },
          }),
        };
      }),
    );
  },
});
