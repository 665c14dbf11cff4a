import type { Pair } from '../market/pairs';
import { type Money, over, textOf } from './money';

/** What orders have in common, whatever they trade. */
export interface Order {
  id: string;
  userId: string;
  clientId?: string;
  pair: Pair;
  /** 0 for a market order. */
  price: Money;
  filled: Money;
  /** What the filled part was worth, in the quote coin. */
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
    price: textOf(price),
    filled: textOf(filled),
    cost: textOf(cost),
    average: filled ? textOf(over(cost, filled)) : '0',
    fee: { cost: textOf(fee), currency: pair.quote },
    status,
    timestamp: time,
    last_trade_timestamp: lastTradeTime,
  };
};
