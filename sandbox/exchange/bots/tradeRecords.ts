// Creates the records of orders and trades of simulated bots.

import type { Pair } from '../../market/pairs';
import { formatMoney } from '../money';
import { pageOf } from '../pages';
import type { Holding, OpenOrder } from './bot';
import { hidesSettingsFromOwner } from './hiddenSettings';
import type { BotTrade } from './history';

type Query = Record<string, string>;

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
const areOrdersVisible = (holding: Holding) => holding.status === 'open' && !hidesSettingsFromOwner(holding);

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

/**
 * Marks trades that close no other trade: INIT_SELL if they sold part of the initial position, BALANCE_ORDER if they closed
 * everything at the end. Opening trades have no tag.
 */
const roundTripTagOf = ({ closes, earned, tag }: BotTrade) => {
  if (closes) return undefined;
  if (tag === 'close_position') return 'BALANCE_ORDER';
  return earned === undefined ? undefined : 'INIT_SELL';
};

/** A round trip: a closing trade with the trade that it closes. Also used for single trades, which have only one of the two. */
export const roundTripToWire = (trade: BotTrade) => {
  const { closes, earned } = trade;
  return {
    ...(closes && { [`${closes.side}_order`]: tradeToWire(closes) }),
    [`${trade.side}_order`]: tradeToWire(trade),
    profit: formatMoney(earned ?? 0n),
    tag: roundTripTagOf(trade),
  };
};

/** Round trips and single trades of a bot. With `only_paired`, single trades are left out. */
export const roundTripsOf = ({ history, pair }: Holding, query: Query) => {
  const trades = history.trades
    .filter(hasTrend(query))
    // At the end, the bot can sell its quote coin for USDT. This isn't a trade of its pair.
    .filter((trade) => trade.pair.base !== pair.quote);
  const closedTrades = new Set(trades.map(({ closes }) => closes));
  const listedTrades = trades.filter((trade) => {
    if (trade.closes) return true;
    // Listed in the round trip of the trade that closes it.
    if (closedTrades.has(trade)) return false;
    return query.only_paired !== 'true';
  });
  return pageOf(listedTrades.map(roundTripToWire).toReversed(), query);
};
