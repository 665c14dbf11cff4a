// Fills simulated futures orders: immediately, at their price, or part by part.

import type { ExchangeCore } from '../core';
import { divide, formatMoney, minOf, type Money, multiply, roundDown } from '../money';
import { followBookLevel } from './bookLevel';
import { bookPrice } from './bookPrice';
import { updateOpened } from './openedQuantities';
import { type FuturesOrder, futuresToWire } from './order';
import type { OrderMargin } from './orderMargin';
import type { OrderStore } from './orderStore';
import { futuresFee, futuresLedgerAccount } from './position';
import type { Positions } from './positions';
import type { FuturesSettings } from './settings';
import { tiersOf } from './tiers';

/** Milliseconds between the parts of a large order. */
const partInterval = 5000;

interface FillContext {
  positions: Positions;
  orders: OrderStore;
  settings: FuturesSettings;
  margin: OrderMargin;
  /** Whether a take-profit or stop-loss protects what the order has opened. */
  hasExits: (order: FuturesOrder) => boolean;
}

export const createOrderFills = (
  core: ExchangeCore,
  { positions, orders, settings, margin, hasExits }: FillContext,
) => {
  const { events, stream, priceOf } = core;
  const endListeners = new Set<(order: FuturesOrder) => void>();
  /** Called after each fill with the quantity that it has opened. */
  const fillListeners = new Set<(order: FuturesOrder, opened: Money) => void>();

  const pushOrder = (order: FuturesOrder) => {
    stream.push(order.userId, 'velkor_order', order.id, () => futuresToWire(order));
    positions.pushAccount(order.userId);
  };
  const endOrder = (order: FuturesOrder) => {
    // A partly filled order ends as closed, even if its rest was cancelled.
    order.status = order.filled ? 'closed' : 'canceled';
    orders.stopWaiting(order);
    pushOrder(order);
    for (const listener of endListeners) listener(order);
  };

  /** Reduces the quantity of reduce-only orders to the size of the position, and cancels them without one. */
  const limitToPosition = ({ userId, pair }: Pick<FuturesOrder, 'userId' | 'pair'>) => {
    const reduceOnlyOrders = orders
      .waitingOf(userId)
      .filter((order) => order.isReduceOnly && order.pair === pair);
    for (const order of reduceOnlyOrders) {
      const remaining = order.quantity - order.filled;
      const closable = margin.closingPart(order, remaining);
      if (closable === remaining) continue;
      order.quantity = order.filled + closable;
      if (closable) pushOrder(order);
      else endOrder(order);
    }
  };

  /** Trades a part of an order, and updates the order. */
  const trade = (order: FuturesOrder, quantity: Money, price: Money, feeRate: Money) => {
    const { userId, pair, side } = order;
    const positionTerms = {
      owner: futuresLedgerAccount(userId),
      pair,
      leverage: settings.leverageOf(userId, pair),
      isIsolated: settings.isIsolated(userId, pair),
    };
    const size = side === 'BUY' ? quantity : -quantity;
    const opened = quantity - margin.closingPart(order, quantity);
    const existingPosition = margin.positionFor(order);
    const { fee, position } = positions.trade(positionTerms, existingPosition, size, price, feeRate);
    order.filled += quantity;
    order.cost += multiply(price, quantity);
    order.fee += fee;
    order.lastTradeTime = events.now();
    updateOpened(orders.all(), { order, part: quantity, opened, position, hasExits });
    for (const listener of fillListeners) listener(order, opened);
  };

  /** Fills a part of an order. Ends the order if there is nothing left to close, or not enough margin. */
  const fill = (order: FuturesOrder, quantity: Money, price: Money, feeRate: Money) => {
    // Margin is reserved for waiting orders. `canPay` would otherwise count that of this order twice.
    orders.stopWaiting(order);
    const part = order.isReduceOnly ? margin.closingPart(order, quantity) : quantity;
    if (!part || !margin.canPay([order])) return endOrder(order);
    trade(order, part, price, feeRate);
    limitToPosition(order);
    const hasNothingToClose = part < quantity;
    const isFilled = order.filled === order.quantity;
    return hasNothingToClose || isFilled ? endOrder(order) : pushOrder(order);
  };
  const fillAtMarket = (order: FuturesOrder, quantity: Money) => {
    const { pair, side, price: limit } = order;
    const price = bookPrice(core, pair, side, quantity);
    // A limit order is never filled at a worse price than its own. Market orders have no limit: their price is 0.
    const isWorse = limit && (side === 'BUY' ? price > limit : price < limit);
    fill(order, quantity, isWorse ? limit : price, futuresFee.taker);
  };
  const scheduleNextPart = (order: FuturesOrder, fillPart: (order: FuturesOrder) => void) =>
    orders.wait(
      order,
      events.at(events.now() + partInterval, () => fillPart(order)),
    );

  /** Fills the next part of a large market order: at most the position value of the lowest risk tier. */
  const fillSlice = (order: FuturesOrder) => {
    const { pair, quantity, filled } = order;
    const maxSlice = roundDown(divide(tiersOf(pair)[0]?.maxValue ?? 0n, priceOf(pair)), pair.amountDecimals);
    fillAtMarket(order, minOf(quantity - filled, maxSlice));
    if (order.status === 'open') scheduleNextPart(order, fillSlice);
  };

  /** Fills an order whose price is reached; a large one in two parts, between which it is partly filled. */
  const fillAtLimit = (order: FuturesOrder) => {
    const { pair, price, quantity, filled } = order;
    const remaining = quantity - filled;
    // For the most traded pairs, this is 20,000 USDT.
    const minLargeValue = (tiersOf(pair)[0]?.maxValue ?? 0n) / 5n;
    const isLarge = !filled && multiply(remaining, price) > minLargeValue;
    const part = isLarge ? roundDown(remaining / 2n, pair.amountDecimals) : remaining;
    fill(order, part, price, futuresFee.maker);
    if (order.status === 'open') scheduleNextPart(order, fillAtLimit);
  };

  /** Fills an order when its price is reached. The price of an order that follows the book changes meanwhile. */
  const waitForPrice = (order: FuturesOrder) => {
    const { pair, side, level } = order;
    const reached = side === 'BUY' ? 'below' : 'above';
    const watch = (price: Money) =>
      events.atPrice({ pair, kind: 'last' }, reached, Number(formatMoney(price)), () => fillAtLimit(order));
    let stopWatching = watch(order.price);
    if (!level?.isChasing) return orders.wait(order, stopWatching);
    const stopChasing = followBookLevel(core, level, (price) => {
      if (price === order.price) return;
      stopWatching();
      order.price = price;
      stopWatching = watch(price);
      pushOrder(order);
    });
    return orders.wait(order, () => {
      stopWatching();
      stopChasing();
    });
  };

  return {
    /** Fills the order, or lets it wait for its price. `isSliced` fills it in several parts over time. */
    start: (order: FuturesOrder, { isSliced = false } = {}) => {
      const { pair, side, type, price, quantity } = order;
      orders.add(order);
      const latest = priceOf(pair);
      const isReached = type === 'LIMIT' && (side === 'BUY' ? price >= latest : price <= latest);
      if (isSliced) fillSlice(order);
      else if (!price || isReached) fillAtMarket(order, quantity);
      else {
        waitForPrice(order);
        pushOrder(order);
      }
    },
    endOrder,
    limitToPosition,
    onFill: (listener: (order: FuturesOrder, opened: Money) => void) => fillListeners.add(listener),
    onEnd: (listener: (order: FuturesOrder) => void) => endListeners.add(listener),
  };
};
