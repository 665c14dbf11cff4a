// Describes what simulated spot and futures orders have in common.

import type { Pair } from '../market/pairs';
import { divide, formatMoney, type Money } from './money';

/** Fields that spot and futures orders share. */
export interface Order {
  id: string;
  userId: string;
  clientId?: string;
  pair: Pair;
  /** 0 for market orders. */
  price: Money;
  filled: Money;
  /** Value of the filled part in the quote coin, like `fee`. */
  cost: Money;
  fee: Money;
  status: 'open' | 'closed' | 'canceled';
  time: number;
  lastTradeTime?: number;
}

export const orderToWire = (order: Order) => {
  const { id, clientId, pair, price, filled, cost, fee, status, time, lastTradeTime } = order;
  return {
    id,
    client_order_id: clientId,
    symbol: pair.symbol,
    price: formatMoney(price),
    filled: formatMoney(filled),
    cost: formatMoney(cost),
    average: filled ? formatMoney(divide(cost, filled)) : '0',
    fee: { cost: formatMoney(fee), currency: pair.quote },
    status,
    timestamp: time,
    last_trade_timestamp: lastTradeTime,
  };
};
