// Describes simulated trigger orders for futures.

import type { PriceSeries } from '../../market/market';
import type { Pair } from '../../market/pairs';
import { formatMoney, type Money } from '../money';
import { type FuturesOrder, typeNames } from './order';

export interface TriggerRequest {
  userId: string;
  pair: Pair;
  side: FuturesOrder['side'];
  /** Type of the order to place. CLOSE is a market order that closes the position, or `quantity` of it. */
  type: FuturesOrder['type'] | 'CLOSE';
  positionSide: FuturesOrder['positionSide'];
  /** Whether the last or the mark price is compared with the trigger price. */
  priceKind: PriceSeries['kind'];
  /** TRAILING_UP_BACK follows a rising price and triggers when it falls back; TRAILING_DOWN_REV is the opposite. */
  comparison: 'GREATER_EQUAL' | 'LESS_EQUAL' | 'TRAILING_UP_BACK' | 'TRAILING_DOWN_REV';
  /** Trigger price. Trailing stops use `callback` and `activation` instead. */
  price: Money;
  /** Limit price of the order to place. */
  limit: Money;
  /** If 0 without `spending`, the order closes the whole position that the trigger is attached to. */
  quantity: Money;
  /** Value of the order in the quote coin, instead of a quantity. */
  spending: Money;
  /** Distance from the best price at which a trailing stop triggers: an amount, or a fraction of the price. */
  callback?: { type: 'CALLBACK_RANGE' | 'CALLBACK_RATE'; value: Money };
  /** Price at which a trailing stop starts to follow the market. */
  activation?: Money;
  /** For exits (stop-loss and take-profit) of an order. They wait until the order has opened a position. */
  orderId?: string;
  /** For exits of another trigger. They are inactive until it has placed its order. */
  triggerId?: string;
  /** For exits of a position. */
  positionId?: string;
  /** Created by a line that the user has drawn in the chart. These triggers are in separate lists. */
  isAtLine?: boolean;
}

export interface Trigger extends TriggerRequest {
  id: string;
  /** "closed" if the trigger has placed its order. */
  status: 'open' | 'closed' | 'canceled';
  /** WAITING is a trailing stop before its activation price, SUBMITTED any other open trigger. */
  state: 'WAITING' | 'SUBMITTED' | 'TRIGGERED' | 'CANCELED' | 'REJECTED';
  /** Best price so far, which a trailing stop follows. */
  peak?: Money;
  /** Id of the order that the trigger has placed. */
  placedId?: string;
  /** For exits of an order that already protect a position: the order, whose opened quantity they close. */
  openingOrderId?: string;
  /**
   * While an order is partly filled, each of its exits exists twice: one protects the position, the other waits for the rest of
   * the order. In the waiting one, this is the id of the first, to whose quantity the next fill is added.
   */
  protectingExitId?: string;
  time: number;
  endTime?: number;
}

/** What a trigger is attached to, as named in responses. */
export const functionOf = ({ triggerId, orderId, positionId }: Trigger) =>
  triggerId ? 'TRIGGER' : orderId ? 'ORDER' : positionId ? 'POSITION' : 'NORMAL';

const amountText = (amount?: Money) => (amount ? formatMoney(amount) : null);

/** Response record of a trigger order. Unset fields are null, as the app would keep their old values if they were missing. */
export const triggerToWire = (trigger: Trigger) => ({
  trigger_id: trigger.id,
  symbol: trigger.pair.symbol,
  type: typeNames[trigger.type],
  side: trigger.side,
  position_side: trigger.positionSide,
  trigger_price: amountText(trigger.price),
  trigger_price_type: trigger.priceKind === 'mark' ? 'MARKPRICE' : 'LASTPRICE',
  trigger_type: trigger.comparison,
  price: amountText(trigger.limit),
  amount: amountText(trigger.quantity),
  spending: amountText(trigger.spending),
  trigger_order_id: trigger.orderId ?? trigger.openingOrderId ?? null,
  trigger_trigger_id: trigger.triggerId ?? null,
  trigger_position_id: trigger.positionId ?? null,
  trigger_function: functionOf(trigger),
  order_id: trigger.placedId ?? null,
  status: trigger.status,
  origin_order_state: trigger.state,
  callback_type: trigger.callback?.type ?? null,
  callback_value: amountText(trigger.callback?.value),
  activation_price: amountText(trigger.activation),
  trailing_peak: amountText(trigger.peak),
  timestamp: trigger.time,
  close_time: trigger.endTime ?? 0,
});
