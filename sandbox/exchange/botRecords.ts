/*
 * Turns a holding and its history into the plain objects that responses carry: the bot itself, its
 * trades and open orders, its transfers and a chart of its value. Requests for a list enter
 * through `readBot`, which prefers a list of the bot's own over the shared table. Amounts stay
 * `Money` while they are summed and become text only in the result. The lists reverse the history
 * before paging, so the last recorded entry comes first, while the chart walks the same trades
 * forwards and needs them in ascending time.
 */
import { Refusal } from '../account/Refusal';
import type { Pair } from '../market/pairs';
import type { BotTrade, Holding, OpenOrder } from './bot';
import type { Core } from './core';
import { type Money, money, textOf, times } from './money';
import { pageOf } from './pages';

type Query = Record<string, string>;

/** A bot as it travels. */
export const botToWire = (holding: Holding) => {
  const { id, userId, kind, pair, request, clientId, status, reason, names, bot, last } = holding;
  // In `hm_order_data`, later spreads win: the record overrides request fields of the same name
  // and can replace 'running', but once the holding isn't open, 'canceled' and the reason override
  // both.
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
    ...names,
    hm_order_data: {
      ...request,
      status: 'running',
      ...(last ?? bot.record()),
      ...(status !== 'open' && { status: 'canceled', reason_by: reason }),
    },
  };
};

const orderFields = ({ symbol, base, quote, market }: Pair, { side, price, amount }: OpenOrder) => ({
  symbol,
  base,
  quote,
  exchange: market,
  type: 'limit',
  side,
  price: textOf(price),
  amount: textOf(amount),
});

export const tradeToWire = (trade: BotTrade) => ({
  ...orderFields(trade.pair, trade),
  exchange_order_id: trade.id,
  filled: textOf(trade.amount),
  cost: textOf(trade.value),
  average: textOf(trade.price),
  fee: textOf(trade.fee),
  fee_coin: trade.pair.quote,
  fee_in_quote: textOf(trade.fee),
  status: 'closed',
  timestamp: trade.time,
  last_trade_timestamp: trade.time,
  tag: trade.tag,
});

/**
 * The id contains the order's place in the current list, so the same order can get another id when
 * the list changes. A holding that isn't open has no open orders.
 */
export const openOrdersOf = ({ id, pair, bot, status, createTime }: Holding) =>
  (status === 'open' ? (bot.orders?.() ?? []) : []).map((order, i) => ({
    ...orderFields(order.pair ?? pair, order),
    exchange_order_id: `${id}-open-${i + 1}`,
    filled: '0',
    cost: '0',
    status: 'open',
    timestamp: createTime,
  }));

/** Each sale with its purchase; purchases whose coins are still held stand alone. */
const pairedOf = ({ history }: Holding, query: Query) => {
  // Holds the purchase objects themselves, so the lookup below works by identity. It keeps a sold
  // purchase from appearing a second time beside its sale.
  const sold = new Set(history.trades.map(({ closes }) => closes));
  const rows = history.trades.flatMap((trade) => {
    const { closes } = trade;
    if (closes) {
      // Both fees reduce the profit: bought for 100 and sold for 103, with a fee of 0.1 each,
      // leaves 2.8.
      const profit = trade.value - trade.fee - closes.value - closes.fee;
      return { buy_order: tradeToWire(closes), sell_order: tradeToWire(trade), profit: textOf(profit) };
    }
    if (sold.has(trade) || query.only_paired === 'true') return [];
    return { [`${trade.side}_order`]: tradeToWire(trade), profit: '0' };
  });
  return pageOf(rows.toReversed(), query);
};

const day = 86_400_000;
const points = 48;

const sumTo = (entries: { time: number; amount: Money }[], time: number) =>
  entries.reduce((sum, entry) => (entry.time <= time ? sum + entry.amount : sum), 0n);

/** How a bot has done: its balance at even times, as the ledger has it, at the prices of those times. */
const chartOf = ({ ledger, market, events, priceOf }: Core, holding: Holding, { period }: Query) => {
  const { pair, purse, history, createTime, closeTime } = holding;
  const end = closeTime || events.now();
  // A missing or invalid `period` gives NaN, which fails the comparison, so the chart then covers
  // the bot's whole life. A period of 1 for an older bot gives points half an hour apart.
  const start = Number(period) > 0 ? Math.max(createTime, end - Number(period) * day) : createTime;
  const priceAt = (base: string, quote: string, time: number): Money => {
    const found = base === quote ? undefined : market.find(`${base}/${quote}`);
    return found ? priceOf(found, time) : money(1);
  };

  // Entries with the reason 'return' are left out, so they don't lower the charted balance.
  const moves = ledger.journal.filter(
    ({ from, to, why }) => (from === purse || to === purse) && why !== 'return',
  );
  const coins = new Map<string, Money>();
  // Both positions carry over from point to point, as `coins` does, so points must be computed in
  // ascending order. Moves begin at 0 because the first balance needs everything before `start`;
  // earlier trades are skipped so that they don't count as new.
  let [moved, traded] = [0, history.trades.filter(({ time }) => time < start).length];
  return Array.from({ length: points + 1 }, (_, i) => {
    const timestamp = Math.floor(start + ((end - start) * i) / points);
    // Past the last entry, the time becomes Infinity, which ends the loop.
    for (; (moves[moved]?.time ?? Infinity) <= timestamp; moved += 1) {
      const { coin = '', amount = 0n, to } = moves[moved] ?? {};
      coins.set(coin, (coins.get(coin) ?? 0n) + (to === purse ? amount : -amount));
    }
    const before = traded;
    while ((history.trades[traded]?.time ?? Infinity) <= timestamp) traded += 1;

    const balance = [...coins].reduce(
      (sum, [coin, amount]) => sum + times(priceAt(coin, pair.quote, timestamp), amount),
      0n,
    );
    const investment = sumTo(history.invested, timestamp);
    const dollars = priceAt(pair.quote, 'USDT', timestamp);
    return {
      timestamp,
      balance: textOf(balance),
      investment: textOf(investment),
      profit: textOf(sumTo(history.earned, timestamp)),
      total_profit: textOf(balance - investment),
      transaction: traded - before,
      price: textOf(priceAt(pair.base, pair.quote, timestamp)),
      quote_price: textOf(dollars),
      balance_in_usdt: textOf(times(balance, dollars)),
      total_profit_in_usdt: textOf(times(balance - investment, dollars)),
      base_amount: textOf(coins.get(pair.base) ?? 0n),
      quote_amount: textOf(coins.get(pair.quote) ?? 0n),
    };
  });
};

/**
 * Without a `type`, transfers of every type are returned.
 */
const transfersOf = ({ history }: Holding, query: Query) =>
  pageOf(history.transfers.filter(({ type }) => !query.type || type === query.type).toReversed(), query);

/** What every bot can tell of itself, by the last part of the path. */
const lists: Record<string, (core: Core, holding: Holding, query: Query) => object> = {
  history_chart: chartOf,
  open_exchange_orders: (_core, holding) => openOrdersOf(holding),
  paired_exchange_orders: (_core, holding, query) => pairedOf(holding, query),
  exchange_orders: (_core, { history }, query) => pageOf(history.trades.toReversed().map(tradeToWire), query),
  closed_exchange_orders: (_core, { history }, query) => {
    const trades = history.trades.filter(({ tag }) => !query.tag || tag === query.tag);
    return pageOf(trades.toReversed().map(tradeToWire), query);
  },
  transfer: (_core, holding, query) => transfersOf(holding, query),
  transfer_history: (_core, holding, query) => transfersOf(holding, query),
};

export const readBot = (core: Core, holding: Holding, list: string, query: Query): object => {
  const own = holding.bot.lists?.[list];
  if (own) return own(query);
  const read = lists[list];
  // Reached only when neither the bot nor the shared table knows the name.
  if (!read) throw new Refusal(-1, `${holding.kind.type} has no ${list}`);
  return read(core, holding, query);
};
