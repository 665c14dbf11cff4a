import { Refusal } from '../../account/Refusal';
import type { Line } from '../../market/market';
import type { Pair } from '../../market/pairs';
import type { Core } from '../core';
import { absolute, type Money, textOf, times } from '../money';
import { type FuturesOrder, type FuturesRequest, typeNames } from './order';
import type { Positions } from './positions';
import { trail } from './trail';

export interface TriggerRequest {
  userId: string;
  pair: Pair;
  side: FuturesOrder['side'];
  /** Of the order that it places; CLOSE closes the whole position. */
  type: FuturesOrder['type'] | 'CLOSE';
  positionSide: FuturesOrder['positionSide'];
  line: Line['kind'];
  comparison: 'GREATER_EQUAL' | 'LESS_EQUAL' | 'TRAILING_UP_BACK' | 'TRAILING_DOWN_REV';
  price: Money;
  /** Of the order that it places. */
  limit: Money;
  quantity: Money;
  spending: Money;
  callback?: { type: 'CALLBACK_RANGE' | 'CALLBACK_RATE'; value: Money };
  /** From which price on a trailing stop follows. */
  activation?: Money;
  /** What it belongs to: it sleeps until its order has filled, or its trigger has fired. */
  orderId?: string;
  triggerId?: string;
  positionId?: string;
  /** Its price is a line that the user has drawn: such orders have lists of their own. */
  isAtLine?: boolean;
}

export interface Trigger extends TriggerRequest {
  id: string;
  status: 'open' | 'closed' | 'canceled';
  state: 'WAITING' | 'SUBMITTED' | 'TRIGGERED' | 'CANCELED' | 'REJECTED';
  peak?: Money;
  placedId?: string;
  time: number;
  endTime?: number;
}

interface Orders {
  place: (request: FuturesRequest) => FuturesOrder;
  find: (id: string) => FuturesOrder | undefined;
  onEnd: (listener: (order: FuturesOrder) => void) => void;
}

export const functionOf = ({ triggerId, orderId, positionId }: Trigger) =>
  triggerId ? 'TRIGGER' : orderId ? 'ORDER' : positionId ? 'POSITION' : 'NORMAL';

/** Orders that are placed once a price is reached: alone, or to guard a position. */
export const createTriggers = (core: Core, positions: Positions, orders: Orders) => {
  const { events, stream, createId } = core;
  const triggers = new Map<string, Trigger>();
  const watches = new Map<string, () => void>();
  const open = () => [...triggers.values()].filter(({ status }) => status === 'open');
  const positionOf = ({ userId, positionId }: Trigger) =>
    positions.of(userId).find(({ id }) => id === positionId);

  const tell = (trigger: Trigger) => {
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
    tell(trigger);
  };

  const fire = (trigger: Trigger) => {
    const { id, userId, pair, side, type, positionSide, limit, spending } = trigger;
    const held = positionOf(trigger);
    const quantity = trigger.quantity || (held ? absolute(held.size) : 0n);
    // The trigger ends before it places its order. If that closes the position, all triggers that still wait are cancelled.
    end(trigger, 'closed', 'TRIGGERED');
    const below = open().filter(({ triggerId }) => triggerId === id);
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
        isReduceOnly: held !== undefined,
        source: 'TRIGGER',
      });
      trigger.placedId = order.id;
      for (const other of below) {
        Object.assign(other, { triggerId: undefined, orderId: order.id });
        wake(other);
      }
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      for (const other of [trigger, ...below]) end(other, 'canceled', 'REJECTED');
    }
  };
  const cancelBelow = (isBelow: (trigger: Trigger) => boolean) => {
    for (const trigger of open().filter(isBelow)) end(trigger, 'canceled', 'CANCELED');
  };

  const follow = (trigger: Trigger) => {
    const { pair, callback, comparison } = trigger;
    if (!callback) return;
    trigger.state = 'SUBMITTED';
    const stop = trail(core, {
      line: { pair, kind: trigger.line },
      way: comparison === 'TRAILING_UP_BACK' ? 'up' : 'down',
      distanceFrom: (peak) =>
        callback.type === 'CALLBACK_RATE' ? times(peak, callback.value) : callback.value,
      moved: (peak) => {
        trigger.peak = peak;
        tell(trigger);
      },
      act: () => fire(trigger),
    });
    watches.set(trigger.id, stop);
  };
  const arm = (trigger: Trigger) => {
    const { pair, comparison, callback, activation, price, line } = trigger;
    const isAbove = comparison === 'GREATER_EQUAL' || comparison === 'TRAILING_UP_BACK';
    const at = (level: Money, act: () => void) =>
      watches.set(
        trigger.id,
        events.atPrice({ pair, kind: line }, isAbove ? 'above' : 'below', Number(textOf(level)), act),
      );
    if (!callback) at(price, () => fire(trigger));
    else if (activation) {
      trigger.state = 'WAITING';
      at(activation, () => follow(trigger));
    } else follow(trigger);
    tell(trigger);
  };

  /** What belongs to an order goes over to the position that the order has opened. */
  const wake = (trigger: Trigger) => {
    const order = trigger.orderId ? orders.find(trigger.orderId) : undefined;
    if (!order || order.status === 'open') return tell(trigger);
    Object.assign(trigger, { orderId: undefined, positionId: order.positionId });
    return positionOf(trigger) ? arm(trigger) : end(trigger, 'canceled', 'CANCELED');
  };
  orders.onEnd((order) => {
    for (const trigger of open().filter(({ orderId }) => orderId === order.id)) wake(trigger);
  });
  positions.onEnd((position) => cancelBelow(({ positionId }) => positionId === position.id));

  return {
    isWaiting: (userId: string, pair?: Pair) =>
      open().some((trigger) => trigger.userId === userId && (!pair || trigger.pair === pair)),
    create: (request: TriggerRequest): Trigger => {
      const { userId, pair, comparison, callback, price, orderId, triggerId, positionId } = request;
      const isTrailing = comparison.startsWith('TRAILING');
      if (isTrailing ? !callback || callback.value <= 0n : price <= 0n)
        throw new Refusal(-2001, 'invalid trigger price');
      const id = createId();
      const trigger: Trigger = { ...request, id, status: 'open', state: 'SUBMITTED', time: events.now() };
      if (positionId && positionOf(trigger)?.pair !== pair) throw new Refusal(-2027, 'unknown position');
      if (orderId && orders.find(orderId)?.userId !== userId) throw new Refusal(-2012, 'unknown order');
      if (triggerId && triggers.get(triggerId)?.userId !== userId)
        throw new Refusal(-2028, 'unknown trigger order');
      triggers.set(id, trigger);
      if (orderId) wake(trigger);
      else if (triggerId) tell(trigger);
      else arm(trigger);
      return trigger;
    },
    cancel: (trigger: Trigger) => {
      if (trigger.status !== 'open') throw new Refusal(-2011, 'order is not open');
      end(trigger, 'canceled', 'CANCELED');
      cancelBelow(({ triggerId }) => triggerId === trigger.id);
    },
    find: (id: string) => triggers.get(id),
    of: (userId: string) => listOf(userId, false),
    atLines: (userId: string) => listOf(userId, true),
  };
};

const amountText = (amount?: Money) => (amount ? textOf(amount) : null);

/** A trigger order as it travels. What it no longer has is null, so that readers forget it. */
export const triggerToWire = (trigger: Trigger) => ({
  trigger_id: trigger.id,
  symbol: trigger.pair.symbol,
  type: typeNames[trigger.type],
  side: trigger.side,
  position_side: trigger.positionSide,
  trigger_price: amountText(trigger.price),
  trigger_price_type: trigger.line === 'mark' ? 'MARKPRICE' : 'LASTPRICE',
  trigger_type: trigger.comparison,
  price: amountText(trigger.limit),
  amount: amountText(trigger.quantity),
  spending: amountText(trigger.spending),
  trigger_order_id: trigger.orderId ?? null,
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
