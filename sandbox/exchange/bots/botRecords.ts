// Creates the records of simulated bots.

import type { JsonObject } from '../../market/wire';
import { formatMoney } from '../money';
import type { Holding } from './bot';
import { leaderToWire } from './copies';
import { hidesSettingsFromOwner, withoutParameters } from './hiddenSettings';
import { openOrdersOf } from './tradeRecords';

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
    hm_order_data: hidesSettingsFromOwner(holding)
      ? { ...withoutParameters(data), parameter_hidden: true }
      : data,
  };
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
