// Describes simulated futures orders.

import { formatMoney, type Money } from '../money';
import { type Order, orderToWire } from '../order';
import { type BookLevel, levelToWire } from './bookLevel';

export interface FuturesOrder extends Order {
  side: 'BUY' | 'SELL';
  /** POST is a limit order that must not be filled immediately. MARKET orders specify a value, MARKET_QTY a quantity. */
  type: 'LIMIT' | 'POST' | 'MARKET' | 'MARKET_QTY';
  /** The position to trade. BOTH in one-way mode. */
  positionSide: 'LONG' | 'SHORT' | 'BOTH';
  /** The account's mode when the order was placed: BUYSELL is one-way mode, OPENCLOSE is hedge mode. */
  positionMode: 'BUYSELL' | 'OPENCLOSE';
  isReduceOnly: boolean;
  source: 'MANUAL' | 'TRIGGER';
  /** In the base coin. For MARKET orders, calculated from their value when they are placed. */
  quantity: Money;
  /** The level of the order book that determines the price. */
  level?: BookLevel;
  /** The position that the order has opened, changed or closed. */
  positionId?: string;
  /** Quantity that the order has opened in this position, without what its take-profit and stop-loss have closed. */
  opened: Money;
  /** For orders placed by the take-profit or stop-loss of another order: that order, whose opened quantity they close. */
  closesOrderId?: string;
}

type RequestField =
  | 'userId'
  | 'clientId'
  | 'pair'
  | 'side'
  | 'type'
  | 'positionSide'
  | 'price'
  | 'quantity'
  | 'level'
  | 'closesOrderId';
export interface FuturesRequest extends Pick<FuturesOrder, RequestField> {
  isReduceOnly?: boolean;
  source?: FuturesOrder['source'];
  /** Value of a market order in the quote coin, instead of a quantity. */
  spending?: Money;
  /** The order is filled in several parts over time. */
  isSliced?: boolean;
}

/**
 * Names of order types in responses; requests can have these or the keys. Only triggers can have the type CLOSE, which closes the
 * whole position.
 */
export const typeNames = {
  LIMIT: 'limit',
  POST: 'post',
  MARKET: 'market_amt',
  MARKET_QTY: 'market_qty',
  CLOSE: 'close',
} as const;

/** Response record of an order. */
export const futuresToWire = (order: FuturesOrder) => ({
  ...orderToWire(order),
  side: order.side,
  type: typeNames[order.type],
  position_side: order.positionSide,
  position_mode: order.positionMode,
  position_id: order.positionId,
  reduce_only: order.isReduceOnly,
  source: order.source,
  qty: formatMoney(order.quantity),
  ...(order.level && levelToWire(order.level)),
});
