import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { CustomOrderSide, CustomOrderType, FuturePositionSide } from '../terms/orders';
import { TriggerCallBackType, TriggerOrderState, TriggerPriceType, TriggerType } from '../terms/triggers';

/**
 * An order that is placed once a price is reached: alone, or to end a position. Prices and quantities are texts; what
 * does not apply is missing.
 */
export interface FutureTriggerOrder {
  trigger_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** Of the order that it places. */
  type: CustomOrderType;
  side: CustomOrderSide;
  position_side: FuturePositionSide;
  trigger_price?: string;
  trigger_price_type: TriggerPriceType;
  trigger_type?: TriggerType;
  /** The limit of the order that it places. */
  price?: string;
  /** Missing where it closes the whole position. */
  amount?: string;
  /** What it guards: an open order, another trigger order or a position. */
  trigger_order_id?: string;
  trigger_trigger_id?: string;
  trigger_position_id?: string;
  isOpen: boolean;
  origin_order_state?: TriggerOrderState;
  callback_type?: TriggerCallBackType;
  /** A distance in the price, or a part of it: 0.01 is 1 %. */
  callback_value?: string;
  activation_price?: string;
  /** The best price that a trailing stop has seen. */
  trailing_peak?: string;
  timestamp: number;
}

const wordOf = <Word extends string>(words: Record<string, Word>, value: unknown): Word | undefined =>
  Object.values(words).find((word) => word === value);

const typeNames: Partial<Record<string, CustomOrderType>> = {
  limit: 'LIMIT',
  post: 'POST',
  market_amt: 'MARKET',
  market_qty: 'MARKET_QTY',
  close: 'CLOSE',
};
/** Answers name the types otherwise than requests. */
export const orderTypeOf = (value: unknown): CustomOrderType =>
  typeNames[String(value)] ?? wordOf(CustomOrderType, value) ?? 'MARKET_QTY';

export const positionSideOf = (value: unknown): FuturePositionSide =>
  wordOf(FuturePositionSide, value) ?? 'BOTH';

export const toTriggerOrder = (row: Data): FutureTriggerOrder => ({
  trigger_id: String(row.trigger_id),
  symbol: String(row.symbol),
  type: orderTypeOf(row.type),
  side: wordOf(CustomOrderSide, row.side) ?? 'BUY',
  position_side: positionSideOf(row.position_side),
  trigger_price: textOf(row.trigger_price),
  trigger_price_type: wordOf(TriggerPriceType, row.trigger_price_type) ?? 'LASTPRICE',
  trigger_type: wordOf(TriggerType, row.trigger_type),
  price: textOf(row.price),
  amount: textOf(row.amount),
  trigger_order_id: textOf(row.trigger_order_id),
  trigger_trigger_id: textOf(row.trigger_trigger_id),
  trigger_position_id: textOf(row.trigger_position_id),
  isOpen: row.status === 'open',
  origin_order_state: wordOf(TriggerOrderState, row.origin_order_state),
  callback_type: wordOf(TriggerCallBackType, row.callback_type),
  callback_value: textOf(row.callback_value),
  activation_price: textOf(row.activation_price),
  trailing_peak: textOf(row.trailing_peak),
  timestamp: numberOf(row.timestamp),
});
