// Lists the trades, earnings, transfers and signals of simulated bots.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { isJsonObject, jsonObjectsIn } from '../../market/wire';
import type { ExchangeCore } from '../core';
import { signalsBetween } from '../kinds/copy/signal';
import { parseMoney } from '../money';
import { pageOf } from '../pages';
import type { Holding } from './bot';
import { chartOf, overviewOf } from './botChart';
import { daysOf, type Earning, oneDayOf } from './botDays';
import { openOrdersOf, roundTripsOf, roundTripToWire, tradeToWire } from './tradeRecords';

type Query = Record<string, string>;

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
        return amount === undefined
          ? []
          : [{ time, amount, coin: pair.quote, record: roundTripToWire(trade) }];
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
  paired_exchange_orders: (_core, holding, query) => roundTripsOf(holding, query),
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
