import { type Money, textOf } from '../money';
import { type Order, orderToWire } from '../order';
import { type BookLevel, levelToWire } from './bookLevel';

export interface FuturesOrder extends Order {
  side: 'BUY' | 'SELL';
  type: 'LIMIT' | 'POST' | 'MARKET' | 'MARKET_QTY';
  /** Which position it is for; BOTH where the account holds one a pair. */
  positionSide: 'LONG' | 'SHORT' | 'BOTH';
  /** Of the account when it was placed: one position a pair, or one for each direction. */
  positionMode: 'BUYSELL' | 'OPENCLOSE';
  isReduceOnly: boolean;
  source: 'MANUAL' | 'TRIGGER';
  quantity: Money;
  /** The place in the book from which it has its price. */
  level?: BookLevel;
  /** Of the position that it has opened, changed or closed. */
  positionId?: string;
}

type Asked =
  | 'userId'
  | 'clientId'
  | 'pair'
  | 'side'
  | 'type'
  | 'positionSide'
  | 'price'
  | 'quantity'
  | 'level';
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
  ...orderToWire(order),
  side: order.side,
  type: typeNames[order.type],
  position_side: order.positionSide,
  position_mode: order.positionMode,
  position_id: order.positionId,
  reduce_only: order.isReduceOnly,
  source: order.source,
  qty: textOf(order.quantity),
  ...(order.level && levelToWire(order.level)),
});
