// Simulates trigger orders for futures.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import type { ExchangeCore } from '../core';
import { absolute, formatMoney, type Money, multiply, roundDown } from '../money';
import { followBestPrice } from './followBestPrice';
import { createOrderExits, type OrderFunctions } from './orderExits';
import type { Positions } from './positions';
import { type Trigger, type TriggerRequest, triggerToWire } from './trigger';

/** Trigger orders: placed when a price is reached, alone or as stop of a position. */
export const createTriggers = (core: ExchangeCore, positions: Positions, orders: OrderFunctions) => {
  const { events, stream, createId } = core;
  // Ended triggers stay in here, as the lists and `find` return them too.
  const triggers = new Map<string, Trigger>();
  // Stops what an open trigger currently waits for, by trigger id. Triggers that still wait for an
  // order or another trigger have no entry.
  const watches = new Map<string, () => void>();
  // A new array on each call, so callers can end triggers while they loop over it.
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
  // Stops the watch before anything else, so that an ended trigger can't fire. Doesn't check the
  // status: `fire` relies on this to turn a trigger that it has just closed into a rejected one.
  const end = (trigger: Trigger, status: 'closed' | 'canceled', state: Trigger['state']) => {
    watches.get(trigger.id)?.();
    watches.delete(trigger.id);
    Object.assign(trigger, { status, state, endTime: events.now() });
    pushTrigger(trigger);
  };

  // Places the order of a trigger whose price was reached. Exits that waited for this trigger are
  // handed over to the new order, or rejected together with the trigger if the order is refused.
  const fire = (trigger: Trigger) => {
    const { id, userId, pair, side, type, positionSide, limit, spending } = trigger;
    const position = positionOf(trigger);
    // Triggers of a position that have no quantity close all of it.
    const quantity = trigger.quantity || (position ? absolute(position.size) : 0n);
    // Ends the trigger first: if its order closes the position, all triggers of the position that are still open are canceled.
    end(trigger, 'closed', 'TRIGGERED');
    const attachedExits = openTriggers().filter(({ triggerId }) => triggerId === id);
    try {
      // With `spending`, the quantity must be 0, as the order is then sized by its value. Triggers
      // of a position may only reduce it, so they can't open an opposite one.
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
        closesOrderId: trigger.openingOrderId,
        source: 'TRIGGER',
      });
      trigger.placedId = order.id;
      // `triggerId` is cleared because the exit now depends on the order; `functionOf` would
      // otherwise still report it as an exit of a trigger.
      for (const exit of attachedExits) {
        Object.assign(exit, { triggerId: undefined, orderId: order.id });
        exits.attach(exit, order);
      }
    } catch (error) {
      // Only refusals by the exchange are an expected outcome. They overwrite the "closed" status
      // set above, and the app gets a second push. Other errors are passed on.
      if (!(error instanceof RejectedRequestError)) throw error;
      for (const other of [trigger, ...attachedExits]) end(other, 'canceled', 'REJECTED');
    }
  };
  const cancelMatching = (isMatching: (trigger: Trigger) => boolean) => {
    for (const trigger of openTriggers().filter(isMatching)) end(trigger, 'canceled', 'CANCELED');
  };

  // Begins to follow the price, either at once or when the activation price is reached.
  const startTrailing = (trigger: Trigger) => {
    const { pair, callback, comparison } = trigger;
    if (!callback) return;
    trigger.state = 'SUBMITTED';
    const stop = followBestPrice(core, {
      line: { pair, kind: trigger.priceKind },
      way: comparison === 'TRAILING_UP_BACK' ? 'up' : 'down',
      // A rate grows with the peak: with 0.05, the distance is 50 at a peak of 1,000 and 60 at
      // 1,200. A range stays the same amount at any price.
      distanceFrom: (peak) =>
        callback.type === 'CALLBACK_RATE' ? multiply(peak, callback.value) : callback.value,
      moved: (peak) => {
        trigger.peak = peak;
        pushTrigger(trigger);
      },
      act: () => fire(trigger),
    });
    // Replaces the finished watch for the activation price, so that `end` stops the following
    // instead.
    watches.set(trigger.id, stop);
  };
  // Starts the wait of a trigger that depends on nothing else. Plain triggers wait for their
  // price, trailing stops for their activation price or, without one, follow the market
  // immediately.
  const watchPrice = (trigger: Trigger) => {
    const { pair, comparison, callback, activation, price, priceKind } = trigger;
    // For trailing stops, this is the direction of the activation: one that follows a rising price
    // starts once the price has risen to the level.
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

  // `fire` and `create` pass exits to this, and it works on the same triggers through these
  // functions. It has to start `watchPrice` itself when an exit becomes active.
  const exits = createOrderExits(positions, orders, {
    open: openTriggers,
    find: (id) => triggers.get(id),
    push: pushTrigger,
    cancel: (trigger) => end(trigger, 'canceled', 'CANCELED'),
    watchPrice,
    // The new id comes last, so `changes` can't replace it. The copy isn't watched yet.
    addCopy: (trigger, changes) => {
      const copy = { ...trigger, ...changes, id: createId() };
      triggers.set(copy.id, copy);
      pushTrigger(copy);
    },
  });
  // Exits that already protect a position have no `orderId` any more, so they outlive their order.
  orders.onEnd((order) => cancelMatching(({ orderId }) => orderId === order.id));
  positions.onEnd((position) => cancelMatching(({ positionId }) => positionId === position.id));

  return {
    /** Whether the user has open triggers, in one pair or at all. */
    isWaiting: (userId: string, pair?: Pair) =>
      openTriggers().some((trigger) => trigger.userId === userId && (!pair || trigger.pair === pair)),
    hasExits: exits.hasExits,
    // All checks come before the trigger is stored, so a refused request leaves nothing behind.
    create: (request: TriggerRequest): Trigger => {
      const { userId, pair, comparison, callback, price, quantity, orderId, triggerId, positionId } = request;
      const isTrailing = comparison.startsWith('TRAILING');
      // Trailing stops need a positive callback and may leave the price at 0; all others need a
      // positive price.
      if (isTrailing ? !callback || callback.value <= 0n : price <= 0n)
        throw new RejectedRequestError(-2001, 'invalid trigger price');
      // Refuses quantities that round down to nothing, such as 0.0004 with three decimals. A
      // quantity of 0 is allowed here, as it has a meaning of its own.
      if (quantity && !roundDown(quantity, pair.amountDecimals))
        throw new RejectedRequestError(-2002, 'lowAmount');
      const id = createId();
      const trigger: Trigger = { ...request, id, status: 'open', state: 'SUBMITTED', time: events.now() };
      // Searches only the user's own positions, so that of another user counts as unknown, as does
      // one in another pair.
      if (positionId && positionOf(trigger)?.pair !== pair)
        throw new RejectedRequestError(-2027, 'unknown position');
      const order = orders.find(orderId ?? '');
      if (orderId && order?.userId !== userId) throw new RejectedRequestError(-2012, 'unknown order');
      if (triggerId && triggers.get(triggerId)?.userId !== userId)
        throw new RejectedRequestError(-2028, 'unknown trigger order');
      // Must be stored before `attach`, as the functions given to `createOrderExits` look triggers
      // up in this map.
      triggers.set(id, trigger);
      // Exits of an order are left to `attach`. Those of a trigger only get reported, and sleep
      // until `fire` hands them over. The rest, including exits of positions, are watched right
      // away.
      if (order) exits.attach(trigger, order);
      else if (triggerId) pushTrigger(trigger);
      else watchPrice(trigger);
      return trigger;
    },
    cancel: (trigger: Trigger) => {
      if (trigger.status !== 'open') throw new RejectedRequestError(-2011, 'order is not open');
      end(trigger, 'canceled', 'CANCELED');
      // Exits of this trigger would wait forever, as it won't place an order any more.
      cancelMatching(({ triggerId }) => triggerId === trigger.id);
    },
    find: (id: string) => triggers.get(id),
    of: (userId: string) => listOf(userId, false),
    atLines: (userId: string) => listOf(userId, true),
  };
};
