// Simulates trigger orders for futures.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { PriceSeries } from '../../market/market';
import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { absolute, formatMoney, minOf, type Money, multiply, roundDown } from '../money';
import { followBestPrice } from './followBestPrice';
import { type FuturesOrder, type FuturesRequest, typeNames } from './order';
import type { Positions } from './positions';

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
  /** For exits (stop-loss and take-profit) of an order. They wait until the order has opened a position: see `protect`. */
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
  /** For exits that have moved to a position: the order whose opened quantity they close. */
  openedBy?: string;
  /**
   * While an order is partly filled, each of its exits exists twice: one protects the position, the other waits for the rest of the
   * order. In the waiting one, this is the id of the first, to whose quantity the next fill is added.
   */
  movedId?: string;
  time: number;
  endTime?: number;
}

interface Orders {
  place: (request: FuturesRequest) => FuturesOrder;
  find: (id: string) => FuturesOrder | undefined;
  /** Calls the listener after each fill with the quantity that it has opened. */
  onFill: (listener: (order: FuturesOrder, opened: Money) => void) => void;
  onEnd: (listener: (order: FuturesOrder) => void) => void;
}

/** What a trigger is attached to, as named in responses. */
export const functionOf = ({ triggerId, orderId, positionId }: Trigger) =>
  triggerId ? 'TRIGGER' : orderId ? 'ORDER' : positionId ? 'POSITION' : 'NORMAL';

/** Trigger orders: placed when a price is reached, alone or as stop of a position. */
export const createTriggers = (core: ExchangeCore, positions: Positions, orders: Orders) => {
  const { events, stream, createId } = core;
  const triggers = new Map<string, Trigger>();
  const watches = new Map<string, () => void>();
  const openTriggers = () => [...triggers.values()].filter(({ status }) => status === 'open');
  const positionOf = ({ userId, positionId }: Trigger) =>
    positions.of(userId).find(({ id }) => id === positionId);

  /** Orders at drawn lines have no pushes: the app requests them again every few seconds. */
  const pushTrigger = (trigger: Trigger) => {
    if (!trigger.isAtLine)
      stream.push(trigger.userId, 'velkor_trigger', trigger.id, () => triggerToWire(trigger));
  };
  const listOf = (userId: string, isAtLine: boolean) =>
    [...triggers.values()].filter(
      (trigger) => trigger.userId === userId && (trigger.isAtLine ?? false) === isAtLine,
    );
  const end = (trigger: Trigger, status: 'closed' | 'canceled', state: Trigger['state']) => {
    watches.get(trigger.id)?.();
    watches.delete(trigger.id);
    Object.assign(trigger, { status, state, endTime: events.now() });
    pushTrigger(trigger);
  };

  const fire = (trigger: Trigger) => {
    const { id, userId, pair, side, type, positionSide, limit, spending } = trigger;
    const position = positionOf(trigger);
    // Triggers of a position that have no quantity close all of it.
    const quantity = trigger.quantity || (position ? absolute(position.size) : 0n);
    // Ends the trigger first: if its order closes the position, all triggers of the position that are still open are canceled.
    end(trigger, 'closed', 'TRIGGERED');
    const attached = openTriggers().filter(({ triggerId }) => triggerId === id);
    try {
      const order = orders.place({
        userId,
        pair,
        side,
        type: type === 'CLOSE' ? 'MARKET_QTY' : type,
        positionSide,
        price: limit,
        quantity: spending ? 0n : quantity,
        spending,
        isReduceOnly: position !== undefined,
        closesOrderId: trigger.openedBy,
        source: 'TRIGGER',
      });
      trigger.placedId = order.id;
      for (const exit of attached) {
        Object.assign(exit, { triggerId: undefined, orderId: order.id });
        attach(exit, order);
      }
    } catch (error) {
      if (!(error instanceof RejectedRequestError)) throw error;
      for (const other of [trigger, ...attached]) end(other, 'canceled', 'REJECTED');
    }
  };
  const cancelMatching = (isMatching: (trigger: Trigger) => boolean) => {
    for (const trigger of openTriggers().filter(isMatching)) end(trigger, 'canceled', 'CANCELED');
  };

  const startTrailing = (trigger: Trigger) => {
    const { pair, callback, comparison } = trigger;
    if (!callback) return;
    trigger.state = 'SUBMITTED';
    const stop = followBestPrice(core, {
      line: { pair, kind: trigger.priceKind },
      way: comparison === 'TRAILING_UP_BACK' ? 'up' : 'down',
      distanceFrom: (peak) =>
        callback.type === 'CALLBACK_RATE' ? multiply(peak, callback.value) : callback.value,
      moved: (peak) => {
        trigger.peak = peak;
        pushTrigger(trigger);
      },
      act: () => fire(trigger),
    });
    watches.set(trigger.id, stop);
  };
  const watchPrice = (trigger: Trigger) => {
    const { pair, comparison, callback, activation, price, priceKind } = trigger;
    const isAbove = comparison === 'GREATER_EQUAL' || comparison === 'TRAILING_UP_BACK';
    const watchLevel = (level: Money, act: () => void) =>
      watches.set(
        trigger.id,
        events.atPrice(
          { pair, kind: priceKind },
          isAbove ? 'above' : 'below',
          Number(formatMoney(level)),
          act,
        ),
      );
    if (!callback) watchLevel(price, () => fire(trigger));
    else if (activation) {
      trigger.state = 'WAITING';
      watchLevel(activation, () => startTrailing(trigger));
    } else startTrailing(trigger);
    pushTrigger(trigger);
  };

  /**
   * Exits of an order protect what it has opened so far: the first fill moves them to the position, and each further one adds to
   * their quantity. While the order is open, copies of them wait for the rest.
   */
  const protect = (exit: Trigger, order: FuturesOrder, opened: Money) => {
    // Exits without a quantity (0) protect all that the order opens. While they wait, it stays 0.
    const quantity = exit.quantity ? minOf(exit.quantity, opened) : opened;
    const moved = triggers.get(exit.movedId ?? '');
    const isMoved = moved?.status === 'open' && moved.positionId === order.positionId;
    const remaining = exit.quantity - quantity;
    const isComplete = exit.quantity > 0n && !remaining;
    if (isMoved) {
      moved.quantity += quantity;
      pushTrigger(moved);
      exit.quantity = exit.quantity && remaining;
      return isComplete ? end(exit, 'canceled', 'CANCELED') : pushTrigger(exit);
    }
    if (order.status === 'open' && order.filled < order.quantity && !isComplete) {
      const copy = { ...exit, id: createId(), quantity: exit.quantity && remaining, movedId: exit.id };
      triggers.set(copy.id, copy);
      pushTrigger(copy);
    }
    Object.assign(exit, {
      orderId: undefined,
      positionId: order.positionId,
      openedBy: order.id,
      type: exit.type === 'CLOSE' ? 'MARKET_QTY' : exit.type,
      quantity,
    });
    watchPrice(exit);
  };
  /** Attaches an exit to an order, which can be filled already. Cancels it if there is nothing to protect. */
  const attach = (exit: Trigger, order: FuturesOrder) => {
    const isHeld = positions.of(order.userId).some(({ id }) => id === order.positionId);
    if (order.opened && isHeld) protect(exit, order, order.opened);
    else if (order.status === 'open') pushTrigger(exit);
    else end(exit, 'canceled', 'CANCELED');
  };
  orders.onFill((order, opened) => {
    if (opened)
      for (const exit of openTriggers().filter(({ orderId }) => orderId === order.id))
        protect(exit, order, opened);
    // If the order has closed a part, exits close no more than the rest.
    for (const exit of openTriggers()) {
      const source = orders.find(exit.openedBy ?? '');
      if (!source || source.opened >= exit.quantity) continue;
      exit.quantity = source.opened;
      if (exit.quantity) pushTrigger(exit);
      else end(exit, 'canceled', 'CANCELED');
    }
  });
  orders.onEnd((order) => cancelMatching(({ orderId }) => orderId === order.id));
  positions.onEnd((position) => cancelMatching(({ positionId }) => positionId === position.id));

  return {
    /** Whether the user has open triggers, in one pair or at all. */
    isWaiting: (userId: string, pair?: Pair) =>
      openTriggers().some((trigger) => trigger.userId === userId && (!pair || trigger.pair === pair)),
    /** Whether exits close what the order has opened. */
    hasExits: ({ id }: FuturesOrder) => openTriggers().some(({ openedBy }) => openedBy === id),
    create: (request: TriggerRequest): Trigger => {
      const { userId, pair, comparison, callback, price, quantity, orderId, triggerId, positionId } = request;
      const isTrailing = comparison.startsWith('TRAILING');
      if (isTrailing ? !callback || callback.value <= 0n : price <= 0n)
        throw new RejectedRequestError(-2001, 'invalid trigger price');
      if (quantity && !roundDown(quantity, pair.amountDecimals))
        throw new RejectedRequestError(-2002, 'lowAmount');
      const id = createId();
      const trigger: Trigger = { ...request, id, status: 'open', state: 'SUBMITTED', time: events.now() };
      if (positionId && positionOf(trigger)?.pair !== pair)
        throw new RejectedRequestError(-2027, 'unknown position');
      const order = orders.find(orderId ?? '');
      if (orderId && order?.userId !== userId) throw new RejectedRequestError(-2012, 'unknown order');
      if (triggerId && triggers.get(triggerId)?.userId !== userId)
        throw new RejectedRequestError(-2028, 'unknown trigger order');
      triggers.set(id, trigger);
      if (order) attach(trigger, order);
      else if (triggerId) pushTrigger(trigger);
      else watchPrice(trigger);
      return trigger;
    },
    cancel: (trigger: Trigger) => {
      if (trigger.status !== 'open') throw new RejectedRequestError(-2011, 'order is not open');
      end(trigger, 'canceled', 'CANCELED');
      cancelMatching(({ triggerId }) => triggerId === trigger.id);
    },
    find: (id: string) => triggers.get(id),
    of: (userId: string) => listOf(userId, false),
    atLines: (userId: string) => listOf(userId, true),
  };
};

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
  trigger_order_id: trigger.orderId ?? trigger.openedBy ?? null,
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
