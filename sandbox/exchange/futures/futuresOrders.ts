// Simulates manual futures orders.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../core';
import { absolute, divide, formatMoney, minOf, type Money, multiply, roundDown } from '../money';
import { followBookLevel } from './bookLevel';
import { bookPrice } from './bookPrice';
import { createOrder } from './createOrder';
import { updateOpened } from './openedQuantities';
import { type FuturesOrder, type FuturesRequest, futuresToWire } from './order';
import { futuresFee, futuresLedgerAccount, type Position, userOf } from './position';
import type { Positions } from './positions';
import { createSettings } from './settings';
import { maxPositionValueAt, tiersOf } from './tiers';
import { createTriggers } from './triggers';

/** Milliseconds between the parts of a large order. */
const partInterval = 5000;

export const createFutures = (core: ExchangeCore, positions: Positions) => {
  const { events, stream, priceOf } = core;
  const orders = new Map<string, FuturesOrder>();
  /** Open orders with the function that stops watching the price, or cancels the timer for the next part. */
  const cancelWaiting = new Map<string, () => void>();
  const endListeners = new Set<(order: FuturesOrder) => void>();
  /** Called after each fill with the quantity that it has opened. */
  const fillListeners = new Set<(order: FuturesOrder, opened: Money) => void>();
  const openOrdersOf = (userId: string) =>
    [...cancelWaiting.keys()]
      .flatMap((id) => orders.get(id) ?? [])
      .filter((order) => order.userId === userId);
  const settings = createSettings(
    core,
    positions,
    // Whether orders or triggers are open, which prevents changes of the position and margin mode.
    (userId, pair) =>
      openOrdersOf(userId).some((order) => !pair || order.pair === pair) || triggers.isWaiting(userId, pair),
  );

  const positionFor = ({ userId, pair, positionSide }: FuturesOrder): Position | undefined =>
    positions
      .of(userId)
      .find(
        (position) => position.pair === pair && (positionSide === 'BOTH' || position.side === positionSide),
      );
  /**
   * The part of a quantity that closes an existing position; 0 if the order would increase it. Exits close no more than what is left
   * of the order that they belong to, also while they wait for their limit price.
   */
  const closingPart = (order: FuturesOrder, quantity: Money): Money => {
    const position = positionFor(order);
    const isClosing = position && position.size > 0n !== (order.side === 'BUY');
    const closedOrder = orders.get(order.closesOrderId ?? '');
    return isClosing ? minOf(absolute(position.size), quantity, closedOrder?.opened ?? quantity) : 0n;
  };
  /** Value by which the unfilled part of an order would increase the user's positions. */
  const openingValue = (order: FuturesOrder): Money => {
    const remaining = order.quantity - order.filled;
    return order.isReduceOnly
      ? 0n
      : multiply(order.price || priceOf(order.pair), remaining - closingPart(order, remaining));
  };
  const marginOf = (order: FuturesOrder): Money => {
    const value = openingValue(order);
    return value / BigInt(settings.leverageOf(order.userId, order.pair)) + multiply(value, futuresFee.taker);
  };
  // Reserves the margin of all open orders.
  positions.setOrderMargin((userId, coin) =>
    openOrdersOf(userId).reduce((sum, order) => sum + (order.pair.quote === coin ? marginOf(order) : 0n), 0n),
  );
  const canPay = (newOrders: [FuturesOrder, ...FuturesOrder[]]) => {
    const neededMargin = newOrders.reduce((sum, order) => sum + marginOf(order), 0n);
    const [{ userId, pair }] = newOrders;
    return neededMargin === 0n || neededMargin <= positions.availableOf(userId, pair.quote);
  };

  const pushOrder = (order: FuturesOrder) => {
    stream.push(order.userId, 'velkor_order', order.id, () => futuresToWire(order));
    positions.pushAccount(order.userId);
  };
  const endOrder = (order: FuturesOrder) => {
    // A partly filled order ends as closed, even if its rest was cancelled.
    order.status = order.filled ? 'closed' : 'canceled';
    cancelWaiting.get(order.id)?.();
    cancelWaiting.delete(order.id);
    pushOrder(order);
    for (const listener of endListeners) listener(order);
  };

  /** Reduces the quantity of reduce-only orders to the size of the position, and cancels them without one. */
  const shrinkClosing = ({ userId, pair }: Pick<FuturesOrder, 'userId' | 'pair'>) => {
    for (const order of openOrdersOf(userId).filter((open) => open.isReduceOnly && open.pair === pair)) {
      const remaining = order.quantity - order.filled;
      const part = closingPart(order, remaining);
      if (part === remaining) continue;
      order.quantity = order.filled + part;
      if (part) pushOrder(order);
      else endOrder(order);
    }
  };

  /** Fills a part of an order. Ends the order if there is nothing left to close, or not enough margin. */
  const fill = (order: FuturesOrder, quantity: Money, price: Money, feeRate: Money) => {
    // Before `canPay`, which would otherwise count the margin of this order twice.
    cancelWaiting.get(order.id)?.();
    cancelWaiting.delete(order.id);
    const { userId, pair, side } = order;
    const part = order.isReduceOnly ? closingPart(order, quantity) : quantity;
    if (!part || !canPay([order])) return endOrder(order);
    const positionTerms = {
      owner: futuresLedgerAccount(userId),
      pair,
      leverage: settings.leverageOf(userId, pair),
      isIsolated: settings.isIsolated(userId, pair),
    };
    const size = side === 'BUY' ? part : -part;
    const opened = part - closingPart(order, part);
    const { fee, position } = positions.trade(positionTerms, positionFor(order), size, price, feeRate);
    order.filled += part;
    order.cost += multiply(price, part);
    order.fee += fee;
    order.lastTradeTime = events.now();
    updateOpened([...orders.values()], { order, part, opened, position, hasExits: triggers.hasExits });
    for (const listener of fillListeners) listener(order, opened);
    shrinkClosing(order);
    return part < quantity || order.filled === order.quantity ? endOrder(order) : pushOrder(order);
  };

  const atMarket = (order: FuturesOrder, quantity: Money) => {
    const { pair, side, price: limit } = order;
    const price = bookPrice(core, pair, side, quantity);
    // A limit order is never filled at a worse price than its own. Market orders have no limit: their price is 0.
    const isWorse = limit && (side === 'BUY' ? price > limit : price < limit);
    fill(order, quantity, isWorse ? limit : price, futuresFee.taker);
  };
  const scheduleNextPart = (order: FuturesOrder, act: (order: FuturesOrder) => void) => {
    const stop = events.at(events.now() + partInterval, () => act(order));
    cancelWaiting.set(order.id, stop);
  };
  /** Fills the next part of a large market order: at most the position value of the lowest risk tier. */
  const nextSlice = (order: FuturesOrder) => {
    const { pair, quantity, filled } = order;
    const maxSlice = roundDown(divide(tiersOf(pair)[0]?.maxValue ?? 0n, priceOf(pair)), pair.amountDecimals);
    atMarket(order, minOf(quantity - filled, maxSlice));
    if (order.status === 'open') scheduleNextPart(order, nextSlice);
  };

  /** Fills an order whose price is reached; a large one in two parts, between which it is partly filled. */
  const fillWaiting = (order: FuturesOrder) => {
    const { pair, price, quantity, filled } = order;
    const remaining = quantity - filled;
    // For the most traded pairs, this is 20,000 USDT.
    const minLargeValue = (tiersOf(pair)[0]?.maxValue ?? 0n) / 5n;
    const isLarge = !filled && multiply(remaining, price) > minLargeValue;
    fill(
      order,
      isLarge ? roundDown(remaining / 2n, pair.amountDecimals) : remaining,
      price,
      futuresFee.maker,
    );
    if (order.status === 'open') scheduleNextPart(order, fillWaiting);
  };

  /** Fills an order when its price is reached. The price of an order that follows the book changes meanwhile. */
  const waitForPrice = (order: FuturesOrder) => {
    const { pair, side, level } = order;
    const reached = side === 'BUY' ? 'below' : 'above';
    const waitAt = (price: Money) =>
      events.atPrice({ pair, kind: 'last' }, reached, Number(formatMoney(price)), () => fillWaiting(order));
    let stopWaiting = waitAt(order.price);
    if (!level?.isChasing) return stopWaiting;
    const stopChase = followBookLevel(core, level, (price) => {
      if (price === order.price) return;
      stopWaiting();
      order.price = price;
      stopWaiting = waitAt(price);
      pushOrder(order);
    });
    return () => {
      stopWaiting();
      stopChase();
    };
  };

  const prepare = (request: FuturesRequest): FuturesOrder => {
    const order = createOrder(core, request, settings.of(request.userId).mode);
    if (order.isReduceOnly && !closingPart(order, order.quantity))
      throw new RejectedRequestError(-2020, 'nothing to reduce');
    return order;
  };

  const validateOrders = (newOrders: [FuturesOrder, ...FuturesOrder[]]) => {
    const [firstOrder] = newOrders;
    const { userId, pair } = firstOrder;
    const position = positionFor(firstOrder);
    const isIncrease = position && position.size > 0n === (firstOrder.side === 'BUY');
    const added = newOrders.reduce((sum, order) => sum + openingValue(order), 0n);
    const maxValue = maxPositionValueAt(pair, settings.leverageOf(userId, pair));
    if (added && added + (isIncrease ? positions.valueOf(position) : 0n) > maxValue)
      throw new RejectedRequestError(
        -2024,
        `more than ${formatMoney(maxValue)} can't be held at this leverage`,
      );
    if (!canPay(newOrders)) throw new RejectedRequestError(-2010, 'insufficient balance');
  };

  const start = (order: FuturesOrder, isSliced = false) => {
    const { id, pair, side, type, price, quantity } = order;
    orders.set(id, order);
    const latest = priceOf(pair);
    const isReached = type === 'LIMIT' && (side === 'BUY' ? price >= latest : price <= latest);
    if (isSliced) nextSlice(order);
    else if (!price || isReached) atMarket(order, quantity);
    else {
      cancelWaiting.set(id, waitForPrice(order));
      pushOrder(order);
    }
    return order;
  };

  const place = (request: FuturesRequest): FuturesOrder => {
    const order = prepare(request);
    validateOrders([order]);
    return start(order, request.isSliced);
  };
  const cancel = (order: FuturesOrder) => {
    if (order.status !== 'open') throw new RejectedRequestError(-2011, 'order is not open');
    endOrder(order);
  };

  const triggers = createTriggers(core, positions, {
    place,
    find: (id) => orders.get(id),
    onFill: (listener) => fillListeners.add(listener),
    onEnd: (listener) => endListeners.add(listener),
  });

  positions.onEnd(({ owner, pair }) => {
    const userId = userOf(owner);
    // Bots have ledger accounts of their own, and no manual orders.
    if (owner === futuresLedgerAccount(userId)) shrinkClosing({ userId, pair });
  });

  return {
    place,
    /** Places all orders of one pair, or none if one of them is invalid. */
    placeAll: (requests: FuturesRequest[]) => {
      const [firstOrder, ...others] = requests.map(prepare);
      if (!firstOrder) throw new RejectedRequestError(-2002, 'no orders');
      validateOrders([firstOrder, ...others]);
      return [firstOrder, ...others].map((order) => start(order));
    },
    cancel,
    find: (id: string) => orders.get(id),
    of: (userId: string) => [...orders.values()].filter((order) => order.userId === userId),
    settings,
    triggers,
  };
};
