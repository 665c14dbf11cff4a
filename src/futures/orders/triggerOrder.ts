import {
  type Data,
  defineRecord,
  enumValue,
  type Field,
  id,
  knownEnumValue,
  optional,
  time,
  toEnumValue,
  toOptionalText,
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
 * An order that is placed when a price is reached, independently or as an exit of a position. Prices and quantities are decimal
 * strings, undefined if they don't apply.
 */
export interface FutureTriggerOrder extends ReceivedSides {
  trigger_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** Type of the order that is placed. */
  type: CustomOrderType | 'unknown';
  trigger_price?: string;
  trigger_price_type: TriggerPriceType | 'unknown';
  /** Price change that triggers it: a rise, a fall, or a trailing stop. */
  trigger_type?: TriggerType | 'unknown';
  /** Limit price of the order that is placed. */
  price?: string;
  /** Undefined for exits that close everything: the whole position, or all that their order has opened. */
  amount?: string;
  /** Ids of equal exits that this record includes: see `mergeEqualExits`. */
  equal_ids?: readonly string[];
  /**
   * Set for exits: the order, trigger order or position that they belong to. When an order is filled, its exits move to the
   * position: they then have the ids of both.
   */
  trigger_order_id?: string;
  trigger_trigger_id?: string;
  trigger_position_id?: string;
  /** From `status`: false once it was triggered, cancelled or rejected. `origin_order_state` distinguishes these. */
  isOpen: boolean;
  origin_order_state?: TriggerOrderState;
  /** Distance of a trailing stop from the best price: an amount, or a fraction of the price (0.01 is 1 %). */
  callback_type?: TriggerCallBackType | 'unknown';
  callback_value?: string;
  /** Price from which a trailing stop follows the market. */
  activation_price?: string;
  /** Best price since a trailing stop became active. */
  trailing_peak?: string;
  /** Time when it was created. */
  timestamp: number;
  /** Time when it was triggered or cancelled. NaN while pending. */
  close_time?: number;
}

/** Order types by their names in responses. `market_amt` orders specify a value, `market_qty` orders a quantity. */
const typeNames: Partial<Record<string, CustomOrderType>> = {
  limit: 'LIMIT',
  post: 'POST',
  market_amt: 'MARKET',
  market_qty: 'MARKET_QTY',
  close: 'CLOSE',
};
/** Also accepts the names that requests use. */
export const orderTypeOf = (value: unknown): CustomOrderType | 'unknown' =>
  typeNames[String(value).toLowerCase()] ?? toEnumValue(CustomOrderType, value);

export const { read: positionSideOf } = enumValue(FuturePositionSide);
export const { read: sideOf } = enumValue(CustomOrderSide);

/** Unknown states count as open, as lists of open orders only contain open ones. */
export const isOpenState = (state: unknown): boolean => {
  const knownState = toEnumValue(
    [...Object.values(TriggerOrderStatus), 'cancelled', 'rejected', 'expired'],
    state,
  );
  return knownState === 'open' || knownState === 'unknown';
};

/** The server sends 0 for missing ids, prices and amounts. */
const nonZero: Field<string | undefined> = {
  read: (value) => (Number(value) === 0 ? undefined : toOptionalText(value)),
};

export const toTriggerOrder: (row: Data) => FutureTriggerOrder = defineRecord({
  trigger_id: id(),
  symbol: id(),
  type: { read: orderTypeOf },
  side: { read: sideOf },
  position_side: { read: positionSideOf },
  trigger_price: nonZero,
  trigger_price_type: enumValue(TriggerPriceType),
  trigger_type: optional(enumValue(TriggerType)),
  price: nonZero,
  amount: nonZero,
  trigger_order_id: nonZero,
  trigger_trigger_id: nonZero,
  trigger_position_id: nonZero,
  isOpen: { from: 'status', read: isOpenState },
  origin_order_state: knownEnumValue(TriggerOrderState),
  callback_type: optional(enumValue(TriggerCallBackType)),
  callback_value: nonZero,
  activation_price: nonZero,
  trailing_peak: nonZero,
  timestamp: time(),
  close_time: time(),
});
