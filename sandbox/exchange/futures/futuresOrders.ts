// Simulates manual futures orders.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../core';
import { createOrder } from './createOrder';
import type { FuturesOrder, FuturesRequest } from './order';
import { createOrderFills } from './orderFills';
import { createOrderMargin } from './orderMargin';
import { createOrderStore } from './orderStore';
import { isManual, userOf } from './position';
import type { Positions } from './positions';
import { createSettings } from './settings';
import { createTriggers } from './triggers';

/**
 * Connects the parts that handle manual orders, and returns what callers use to place, cancel and
 * find them. The parts depend on each other: triggers place orders, while settings and fills ask
 * about triggers. Functions that mention `triggers` before its declaration must therefore not be
 * called until it has been created.
 */
export const createFutures = (core: ExchangeCore, positions: Positions) => {
  const orders = createOrderStore();
  const settings = createSettings(
    core,
    positions,
    // Whether orders or triggers are open, which prevents changes of the position and margin mode.
    (userId, pair) =>
      orders.waitingOf(userId).some((order) => !pair || order.pair === pair) ||
      triggers.isWaiting(userId, pair),
  );
  const margin = createOrderMargin(core, positions, orders, settings);
  // `positions` exists before the orders do, so it gets the function for their reserved margin
  // afterwards.
  positions.setReservedMargin(margin.reservedOf);
  const fills = createOrderFills(core, {
    positions,
    orders,
    settings,
    margin,
    // Wrapped in a function because `triggers` has no value yet at this point; reading
    // `triggers.hasExits` directly would throw.
    hasExits: (order) => triggers.hasExits(order),
  });

  // Creates and checks an order without starting it, so a rejection here leaves no open order
  // behind.
  const prepare = (request: FuturesRequest): FuturesOrder => {
    const order = createOrder(core, request, settings.of(request.userId).mode);
    if (order.isReduceOnly && !margin.closingPart(order, order.quantity))
      throw new RejectedRequestError(-2020, 'nothing to reduce');
    return order;
  };
  const place = (request: FuturesRequest): FuturesOrder => {
    const order = prepare(request);
    // Must come before the start, so that an order without enough margin is never filled.
    margin.validate([order]);
    fills.start(order, { isSliced: request.isSliced });
    return order;
  };

  const triggers = createTriggers(core, positions, {
    place,
    find: orders.find,
    onFill: fills.onFill,
    onEnd: fills.onEnd,
  });

  // With the position gone, reduce-only orders of the pair have nothing left to close, and are
  // canceled.
  positions.onEnd((position) => {
    // Bots have no manual orders.
    if (isManual(position)) fills.limitToPosition({ userId: userOf(position.owner), pair: position.pair });
  });

  return {
    place,
    /** Places all orders of one pair, or none if one of them is invalid. */
    placeAll: (requests: FuturesRequest[]) => {
      // `map` prepares every request before the first order starts, so one invalid request rejects
      // the whole list.
      const [firstOrder, ...others] = requests.map(prepare);
      if (!firstOrder) throw new RejectedRequestError(-2002, 'no orders');
      margin.validate([firstOrder, ...others]);
      for (const order of [firstOrder, ...others]) fills.start(order);
      return [firstOrder, ...others];
    },
    cancel: (order: FuturesOrder) => {
      // Filled and already canceled orders are rejected alike, so an order can't be ended twice
      // this way.
      if (order.status !== 'open') throw new RejectedRequestError(-2011, 'order is not open');
      fills.endOrder(order);
    },
    find: orders.find,
    of: (userId: string) => orders.all().filter((order) => order.userId === userId),
    settings,
    triggers,
  };
};
