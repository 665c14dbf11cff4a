// Tracks `opened`, the quantity that each order has added to its position. The exits of an order close no more than that.

import { absolute, minOf, type Money, sumOf } from '../money';
import type { FuturesOrder } from './order';
import type { Position } from './position';

type HasExits = (order: FuturesOrder) => boolean;

/**
 * After a part of the position was closed, reduces the opened quantities until their sum is the rest of the position: first those of
 * orders without exits, so that the exits still protect as much as possible.
 */
const limitToPosition = (orders: readonly FuturesOrder[], { id, size }: Position, hasExits: HasExits) => {
  const openers = orders.filter(({ positionId, opened }) => positionId === id && opened);
  let excess = sumOf(openers, ({ opened }) => opened) - absolute(size);
  if (excess <= 0n) return;
  const withExits = openers.filter(hasExits);
  const others = openers.filter((order) => !withExits.includes(order));
  for (const order of [...others, ...withExits]) {
    const closed = minOf(excess, order.opened);
    order.opened -= closed;
    excess -= closed;
  }
};

interface Fill {
  order: FuturesOrder;
  /** Filled quantity. */
  part: Money;
  /** Quantity of this part that has opened or increased the position. */
  opened: Money;
  /** The position after the fill. */
  position: Position;
  hasExits: HasExits;
}

/** Updates the opened quantities of all orders after a fill. */
export const updateOpened = (
  orders: readonly FuturesOrder[],
  { order, part, opened, position, hasExits }: Fill,
): void => {
  // The position that the order opened earlier may have been closed since.
  const openedBefore = order.positionId === position.id ? order.opened : 0n;
  order.opened = openedBefore + opened;
  order.positionId = position.id;
  // An exit has closed a part of what its own order has opened.
  const closedOrder = orders.find(({ id }) => id === order.closesOrderId);
  if (closedOrder) closedOrder.opened -= minOf(part, closedOrder.opened);
  limitToPosition(orders, position, hasExits);
};
