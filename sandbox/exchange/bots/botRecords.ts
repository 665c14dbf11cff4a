// Creates the records of simulated bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../market/wire';
import type { ExchangeCore } from '../core';
import { signalsBetween } from '../kinds/copy/signal';
import { formatMoney, parseMoney } from '../money';
import { pageOf } from '../pages';
import type { BotTrade, Holding, OpenOrder } from './bot';
import { chartOf, overviewOf } from './botChart';
import { daysOf, type Earning, oneDayOf } from './botDays';
import { hasHiddenSettings, leaderToWire, withoutParameters } from './copies';

type Query = Record<string, string>;

/** Types that return the time of the last trade in seconds instead of milliseconds. */
const typesInSeconds: ReadonlySet<string> = new Set(['aip', 'twap']);
const lastTradeOf = ({ kind, history }: Holding) => {
  const time = history.trades.at(-1)?.time;
  return time && typesInSeconds.has(kind.type) ? Math.floor(time / 1000) : time;
};

/** Response record of a bot. */
export const botToWire = (holding: Holding) => {
  const { id, userId, kind, pair, request, clientId, status, reason, names, bot, finalRecord, share } =
    holding;
  const data: JsonObject = {
    ...request,
    status: 'running',
    ...(finalRecord ?? bot.record()),
    ...(status !== 'open' && { status: 'canceled', reason_by: reason }),
    ...leaderToWire(holding),
    ...(share && { received_share_profit: formatMoney(holding.received) }),
  };
  return {
    hm_order_id: id,
    client_order_id: clientId,
    hm_order_type: kind.type,
    user_id: userId,
    base: pair.base,
    quote: pair.quote,
    exchange: pair.market,
    status,
    create_time: holding.createTime,
    close_time: holding.closeTime,
    last_trade_timestamp: lastTradeOf(holding),
    ...names,
    hm_order_data: hasHiddenSettings(holding) ? { ...withoutParameters(data), parameter_hidden: true } : data,
  };
};

const orderFields = ({ symbol, base, quote, market }: Pair, { side, price, amount }: OpenOrder) => ({
  symbol,
  base,
  quote,
  exchange: market,
  type: 'limit',
  side,
  price: formatMoney(price),
  amount: formatMoney(amount),
});

export const tradeToWire = (trade: BotTrade) => ({
  ...orderFields(trade.pair, trade),
  exchange_order_id: trade.id,
  filled: formatMoney(trade.amount),
  cost: formatMoney(trade.value),
  average: formatMoney(trade.price),
  fee: formatMoney(trade.fee),
  fee_coin: trade.pair.quote,
  fee_in_quote: formatMoney(trade.fee),
  status: 'closed',
  timestamp: trade.time,
  lastTradeTimestamp: trade.time,
  tag: trade.tag,
  trend: trade.trend,
});

/** Filters the trades of hedge grids by direction. */
const hasTrend =
  ({ trend }: Query) =>
  (entry: { trend?: string }) =>
    !trend || entry.trend === trend;

/** Open orders would reveal the settings that a leader hides from copies. */
const areOrdersVisible = (holding: Holding) => holding.status === 'open' && !hasHiddenSettings(holding);

export const openOrdersOf = (holding: Holding, query: Query = {}) => {
  const { id, pair, bot, createTime } = holding;
  return (areOrdersVisible(holding) ? (bot.orders?.() ?? []) : [])
    .filter(hasTrend(query))
    .map((order, i) => ({
      ...orderFields(order.pair ?? pair, order),
      exchange_order_id: `${id}-open-${i + 1}`,
      filled: '0',
      cost: '0',
      status: 'open',
      timestamp: createTime,
      trend: order.trend,
    }));
};

/** Record for the detail page, which also has the numbers of placed and open orders. */
export const detailToWire = (holding: Holding) => {
  const openOrderCount = openOrdersOf(holding).length;
  return {
    ...botToWire(holding),
    exchange_open_orders_count: openOrderCount,
    placed_exchange_order_count: openOrderCount + holding.history.trades.length,
  };
};

/**
 * Tags trades that close no other trade: INIT_SELL if they sold part of the initial position, BALANCE_ORDER if they closed
 * everything at the end. Opening trades have no tag.
 */
const tagOfPair = ({ closes, earned, tag }: BotTrade) => {
  if (closes) return undefined;
  if (tag === 'close_position') return 'BALANCE_ORDER';
  return earned === undefined ? undefined : 'INIT_SELL';
};

const pairToWire = (trade: BotTrade) => {
  const { closes, earned } = trade;
  return {
    ...(closes && { [`${closes.side}_order`]: tradeToWire(closes) }),
    [`${trade.side}_order`]: tradeToWire(trade),
    profit: formatMoney(earned ?? 0n),
    tag: tagOfPair(trade),
  };
};

/**
 * Pairs each closing trade with the trade that it closes. Unpaired are opening trades that are not closed yet, and trades that
 * closed the initial position. `only_paired` omits both. Sales of the quote coin at the end, for USDT, are no trades of the bot's
 * pair.
 */
const pairedTradesOf = ({ history, pair: { quote } }: Holding, query: Query) => {
  const trades = history.trades.filter(hasTrend(query)).filter(({ pair }) => pair.base !== quote);
  const closedTrades = new Set(trades.map(({ closes }) => closes));
  const visibleTrades = trades.filter(
    (trade) => trade.closes || !(closedTrades.has(trade) || query.only_paired === 'true'),
  );
  return pageOf(visibleTrades.map(pairToWire).toReversed(), query);
};

/** Arbitrage bots earn funding fees, recurring purchases earn staking rewards. All other types earn by their trades. */
const typesWithPayments: ReadonlySet<string> = new Set(['fsa', 'cm_fsa', 'enhanced_aip']);

/** Received funding fees or staking rewards, the oldest first. */
const paymentsOf = ({ bot, kind }: Holding): Earning[] => {
  // The filter only affects arbitrage bots, which also list other incomes. Recurring purchases return all their rewards.
  const page = bot.lists?.incomes?.({ limit: 'Infinity', income_type__in: 'funding_fee' });
  const payments = isJsonObject(page) ? jsonObjectsIn(page.results) : [];
  return payments.toReversed().map((record) => {
    // `incomes` returns seconds.
    const [time, coin] = [Number(record.timestamp) * 1000, String(record.coin)];
    // Unlike funding fees, staking rewards are sent to the app with another name for the amount, and in milliseconds.
    const stakingRecord = { staking_profit: record.amount, timestamp: time, coin };
    return {
      time,
      coin,
      amount: parseMoney(record.amount) ?? 0n,
      record: kind.type === 'enhanced_aip' ? stakingRecord : record,
    };
  });
};
/** Realized earnings of a bot, the oldest first. */
const earningsOf = (holding: Holding): Earning[] =>
  typesWithPayments.has(holding.kind.type)
    ? paymentsOf(holding)
    : holding.history.trades.flatMap((trade) => {
        const { time, earned: amount, pair } = trade;
        return amount === undefined ? [] : [{ time, amount, coin: pair.quote, record: pairToWire(trade) }];
      });

const transfersOf = ({ history }: Holding, query: Query) =>
  pageOf(history.transfers.filter(({ type }) => !query.type || type === query.type).toReversed(), query);

/** Signals that the bot has received for each of its coins. */
const signalsOf = ({ market, events }: ExchangeCore, holding: Holding, query: Query) => {
  const { pair, createTime, closeTime, share } = holding;
  // Bots that are shared for several coins have signals for each.
  const pairs = share?.coins?.flatMap(({ base }) => market.find(`${base}/${pair.quote}`) ?? []) ?? [pair];
  const signals = pairs
    .filter(({ base }) => !query.base || base === query.base)
    .flatMap((coin) =>
      signalsBetween(market, coin, createTime, closeTime || events.now()).map((signal) => ({ coin, signal })),
    );
  const { results, next_page_token } = pageOf(
    signals.toSorted((a, b) => b.signal.time - a.signal.time),
    query,
  );
  return {
    symbols: pairs.map(({ base, quote }) => ({ base, quote })),
    signals: results.map(({ coin, signal: { time, price, type } }) => ({
      base: coin.base,
      signal: type,
      price: price.toFixed(coin.decimals),
      create_time: time,
    })),
    next_page_token,
  };
};

/** Lists that all bot types support, by the last part of the request's path. */
const lists: Record<string, (core: ExchangeCore, holding: Holding, query: Query) => object> = {
  history_chart: chartOf,
  overview: overviewOf,
  open_exchange_orders: (_core, holding, query) => openOrdersOf(holding, query),
  paired_exchange_orders: (_core, holding, query) => pairedTradesOf(holding, query),
  exchange_orders: (_core, { history }, query) => pageOf(history.trades.toReversed().map(tradeToWire), query),
  closed_exchange_orders: (_core, { history }, query) => {
    const trades = history.trades.filter(({ tag }) => !query.tag || tag === query.tag);
    return pageOf(trades.toReversed().map(tradeToWire), query);
  },
  daily_profit: (_core, holding, query) => daysOf(holding, earningsOf(holding), query),
  daily_profit_detail: (_core, holding, query) => oneDayOf(holding, earningsOf(holding), query),
  signal_history: signalsOf,
  /** Actions of the user on the bot. */
  operation_list: (_core, { changes }, query) =>
    pageOf(
      changes.toReversed().map(({ time, action, body }) => {
        const { client_order_id: _id, ...params } = body;
        return { action, status: 'success', create_time: time, params };
      }),
      query,
    ),
  transfer: (_core, holding, query) => transfersOf(holding, query),
  transfer_history: (_core, holding, query) => transfersOf(holding, query),
};

export const readBot = (core: ExchangeCore, holding: Holding, list: string, query: Query): object => {
  // A bot type can have lists of its own, also in place of a general one.
  const botList = holding.bot.lists?.[list];
  if (botList) return botList(query);
  const readList = lists[list];
  if (!readList) throw new RejectedRequestError(-1, `${holding.kind.type} has no ${list}`);
  return readList(core, holding, query);
};
