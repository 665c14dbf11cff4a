import type { Pair } from '../../market/pairs';
import { type Money, over, textOf } from '../money';

export interface FuturesOrder {
  id: string;
  userId: string;
  clientId?: string;
  pair: Pair;
  side: 'BUY' | 'SELL';
  type: 'LIMIT' | 'POST' | 'MARKET' | 'MARKET_QTY';
  /** Which position it is for; BOTH where the account holds one a pair. */
  positionSide: 'LONG' | 'SHORT' | 'BOTH';
  isReduceOnly: boolean;
  source: 'MANUAL' | 'TRIGGER';
  /** 0 for a market order. */
  price: Money;
  quantity: Money;
  filled: Money;
  /** What the filled part was worth. */
  cost: Money;
  fee: Money;
  status: 'open' | 'closed' | 'canceled';
  time: number;
  lastTradeTime?: number;
  /** Of the position that it has opened, changed or closed. */
  positionId?: string;
}

type Asked = 'userId' | 'clientId' | 'pair' | 'side' | 'type' | 'positionSide' | 'price' | 'quantity';
export interface FuturesRequest extends Pick<FuturesOrder, Asked> {
  isReduceOnly?: boolean;
  source?: FuturesOrder['source'];
  /** What a market order by value is worth, in the quote coin. */
  spending?: Money;
  /** A large order goes to the market in slices. */
  isSliced?: boolean;
}

/** How the types of orders are named on the wire. */
export const typeNames = {
  LIMIT: 'limit',
  POST: 'post',
  MARKET: 'market_amt',
  MARKET_QTY: 'market_qty',
  CLOSE: 'close',
} as const;

/** An order as it travels. */
export const futuresToWire = (order: FuturesOrder) => ({
  id: order.id,
  client_order_id: order.clientId,
  symbol: order.pair.symbol,
  side: order.side,
  type: typeNames[order.type],
  position_side: order.positionSide,
  position_id: order.positionId,
  reduce_only: order.isReduceOnly,
  source: order.source,
  price: textOf(order.price),
  qty: textOf(order.quantity),
  // As orders of the spot market name it.
  amount: textOf(order.quantity),
  filled: textOf(order.filled),
  cost: textOf(order.cost),
  average: order.filled ? textOf(over(order.cost, order.filled)) : '0',
  fee: { cost: textOf(order.fee), currency: order.pair.quote },
  status: order.status,
  timestamp: order.time,
  last_trade_timestamp: order.lastTradeTime,
});
