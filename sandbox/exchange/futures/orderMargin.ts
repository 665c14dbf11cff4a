// Calculates how simulated futures orders change positions, and whether the user's margin is enough for them.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../core';
import { absolute, formatMoney, minOf, type Money, multiply, sumOf } from '../money';
import type { FuturesOrder } from './order';
import type { OrderStore } from './orderStore';
import { futuresFee, type Position } from './position';
import type { Positions } from './positions';
import type { FuturesSettings } from './settings';
import { maxPositionValueAt } from './tiers';

/** Orders of one user in one pair. */
type NewOrders = readonly [FuturesOrder, ...FuturesOrder[]];

export const createOrderMargin = (
  { priceOf }: ExchangeCore,
  positions: Positions,
  orders: OrderStore,
  settings: FuturesSettings,
) => {
  /** The existing position that an order changes. */
  const positionFor = ({ userId, pair, positionSide }: FuturesOrder): Position | undefined =>
    positions
      .of(userId)
      .find(
        (position) => position.pair === pair && (positionSide === 'BOTH' || position.side === positionSide),
      );

  /** The part of a quantity that closes an existing position; 0 if the order would increase it. */
  const closingPart = (order: FuturesOrder, quantity: Money): Money => {
    const position = positionFor(order);
    if (!position) return 0n;
    const isLong = position.size > 0n;
    const isIncrease = isLong === (order.side === 'BUY');
    if (isIncrease) return 0n;
    const closable = minOf(absolute(position.size), quantity);
    // The take-profit or stop-loss of another order closes no more than is left of what that order has opened.
    const exitedOrder = orders.find(order.closesOrderId ?? '');
    return exitedOrder ? minOf(closable, exitedOrder.opened) : closable;
  };

  /** Value by which the unfilled part of an order would increase the user's positions. */
  const openingValue = (order: FuturesOrder): Money => {
    if (order.isReduceOnly) return 0n;
    const remaining = order.quantity - order.filled;
    return multiply(order.price || priceOf(order.pair), remaining - closingPart(order, remaining));
  };
  const marginOf = (order: FuturesOrder): Money => {
    const value = openingValue(order);
    return value / BigInt(settings.leverageOf(order.userId, order.pair)) + multiply(value, futuresFee.taker);
  };
  const canPay = (newOrders: NewOrders): boolean => {
    const neededMargin = sumOf(newOrders, marginOf);
    const [{ userId, pair }] = newOrders;
    return neededMargin === 0n || neededMargin <= positions.availableOf(userId, pair.quote);
  };

  return {
    positionFor,
    closingPart,
    canPay,
    /** Margin that is reserved for the user's waiting orders. */
    reservedOf: (userId: string, coin: string): Money =>
      sumOf(
        orders.waitingOf(userId).filter(({ pair }) => pair.quote === coin),
        marginOf,
      ),
    /** Rejects orders that would make the position too large, or that the user can't pay. */
    validate: (newOrders: NewOrders) => {
      const [firstOrder] = newOrders;
      const { userId, pair } = firstOrder;
      const position = positionFor(firstOrder);
      const isIncrease = position && position.size > 0n === (firstOrder.side === 'BUY');
      const addedValue = sumOf(newOrders, openingValue);
      const newValue = addedValue + (isIncrease ? positions.valueOf(position) : 0n);
      const maxValue = maxPositionValueAt(pair, settings.leverageOf(userId, pair));
      if (addedValue && newValue > maxValue)
        throw new RejectedRequestError(
          -2024,
          `more than ${formatMoney(maxValue)} can't be held at this leverage`,
        );
      if (!canPay(newOrders)) throw new RejectedRequestError(-2010, 'insufficient balance');
    },
  };
};
export type OrderMargin = ReturnType<typeof createOrderMargin>;
