import {
  type Data,
  defineRecord,
  enumValue,
  type Field,
  id,
  knownEnumValue,
  optional,
  textOf,
  time,
  toEnumValue,
} from '@/network/answer/fields';
import { CustomOrderSide, CustomOrderType, FuturePositionSide, type ReceivedSides } from '@/order/terms';
import {
  TriggerCallBackType,
  TriggerOrderState,
  TriggerOrderStatus,
  TriggerPriceType,
  TriggerType,
} from '@/order/triggerTerms';

/**
 * An order that is placed once a price is reached: alone, or to end a position. Prices and quantities are texts; what
 * does not apply is missing.
 */
export interface FutureTriggerOrder extends ReceivedSides {
  trigger_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** Of the order that it places. */
  type: CustomOrderType | 'unknown';
  trigger_price?: string;
  trigger_price_type: TriggerPriceType | 'unknown';
  trigger_type?: TriggerType | 'unknown';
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
  callback_type?: TriggerCallBackType | 'unknown';
  /** A distance in the price, or a part of it: 0.01 is 1 %. */
  callback_value?: string;
  activation_price?: string;
  /** The best price that a trailing stop has seen. */
  trailing_peak?: string;
  timestamp: number;
  /** When it was triggered or taken back; no number while it waits. */
  close_time?: number;
}

const typeNames: Partial<Record<string, CustomOrderType>> = {
  limit: 'LIMIT',
  post: 'POST',
  market_amt: 'MARKET',
  market_qty: 'MARKET_QTY',
  close: 'CLOSE',
};
/** Answers name the types otherwise than requests. */
export const orderTypeOf = (value: unknown): CustomOrderType | 'unknown' =>
  typeNames[String(value).toLowerCase()] ?? toEnumValue(CustomOrderType, value);

export const { read: positionSideOf } = enumValue(FuturePositionSide);
export const { read: sideOf } = enumValue(CustomOrderSide);

/** Lists of open orders hold no others: whatever isn't told as ended still waits, by whatever word. */
export const isOpenState = (state: unknown): boolean => {
  const known = toEnumValue(
    [...Object.values(TriggerOrderStatus), 'cancelled', 'rejected', 'expired'],
    state,
  );
  return known === 'open' || known === 'unknown';
};

/** No id, price or amount of an order is 0: it stands where there is none. */
const ifAny: Field<string | undefined> = {
  read: (value) => (Number(value) === 0 ? undefined : textOf(value)),
};

export const toTriggerOrder: (row: Data) => FutureTriggerOrder = defineRecord({
  trigger_id: id(),
  symbol: id(),
  type: { read: orderTypeOf },
  side: { read: sideOf },
  position_side: { read: positionSideOf },
  trigger_price: ifAny,
  trigger_price_type: enumValue(TriggerPriceType),
  trigger_type: optional(enumValue(TriggerType)),
  price: ifAny,
  amount: ifAny,
  trigger_order_id: ifAny,
  trigger_trigger_id: ifAny,
  trigger_position_id: ifAny,
  isOpen: { from: 'status', read: isOpenState },
  origin_order_state: knownEnumValue(TriggerOrderState),
  callback_type: optional(enumValue(TriggerCallBackType)),
  callback_value: ifAny,
  activation_price: ifAny,
  trailing_peak: ifAny,
  timestamp: time(),
  close_time: time(),
});
