// Lets the exits of simulated futures orders protect the positions that the orders open.

import { minOf, type Money } from '../money';
import type { FuturesOrder, FuturesRequest } from './order';
import type { Positions } from './positions';
import type { Trigger } from './trigger';

/** Functions that `createFutures` provides. */
export interface OrderFunctions {
  place: (request: FuturesRequest) => FuturesOrder;
  find: (id: string) => FuturesOrder | undefined;
  /** Calls the listener after each fill with the quantity that it has opened. */
  onFill: (listener: (order: FuturesOrder, opened: Money) => void) => void;
  onEnd: (listener: (order: FuturesOrder) => void) => void;
}

/** Functions that `createTriggers` provides. */
interface TriggerFunctions {
  /** All open triggers. */
  open: () => Trigger[];
  find: (id: string) => Trigger | undefined;
  /** Sends a changed trigger to the user. */
  push: (trigger: Trigger) => void;
  cancel: (trigger: Trigger) => void;
  watchPrice: (trigger: Trigger) => void;
  /** Adds a copy of a trigger, which doesn't watch the price. */
  addCopy: (trigger: Trigger, changes: Partial<Trigger>) => void;
}

/**
 * Exits (stop-loss and take-profit) wait until their order is filled, and then protect what it has opened. While an order is partly
 * filled, each exit exists twice: one protects the opened part, and the other waits for the rest.
 */
export const createOrderExits = (
  positions: Positions,
  orders: Pick<OrderFunctions, 'find' | 'onFill'>,
  triggers: TriggerFunctions,
) => {
  /** The exit that protects what earlier fills have opened. Undefined if that was closed meanwhile. */
  const protectingExitOf = ({ protectingExitId = '' }: Trigger, { positionId }: FuturesOrder) => {
    const exit = triggers.find(protectingExitId);
    return exit?.status === 'open' && exit.positionId === positionId ? exit : undefined;
  };

  const startProtecting = (exit: Trigger, order: FuturesOrder, quantity: Money) => {
    Object.assign(exit, {
      orderId: undefined,
      positionId: order.positionId,
      openingOrderId: order.id,
      type: exit.type === 'CLOSE' ? 'MARKET_QTY' : exit.type,
      quantity,
    });
    triggers.watchPrice(exit);
  };

  /** Protects a newly opened quantity with an exit that has waited for it. */
  const protect = (exit: Trigger, order: FuturesOrder, opened: Money) => {
    // Exits without a quantity protect all that the order opens. While they wait, it stays 0.
    const protectsAll = exit.quantity === 0n;
    const protectedQuantity = protectsAll ? opened : minOf(exit.quantity, opened);
    const waitingQuantity = protectsAll ? 0n : exit.quantity - protectedQuantity;
    const isComplete = !protectsAll && waitingQuantity === 0n;

    const protectingExit = protectingExitOf(exit, order);
    if (protectingExit) {
      protectingExit.quantity += protectedQuantity;
      triggers.push(protectingExit);
      exit.quantity = waitingQuantity;
      if (isComplete) triggers.cancel(exit);
      else triggers.push(exit);
      return;
    }
    const isPartlyFilled = order.status === 'open' && order.filled < order.quantity;
    if (isPartlyFilled && !isComplete)
      triggers.addCopy(exit, { quantity: waitingQuantity, protectingExitId: exit.id });
    startProtecting(exit, order, protectedQuantity);
  };

  /** Reduces an exit to what is left of the quantity that its order has opened. */
  const limitToOpened = (exit: Trigger) => {
    const order = orders.find(exit.openingOrderId ?? '');
    if (!order || order.opened >= exit.quantity) return;
    exit.quantity = order.opened;
    if (exit.quantity) triggers.push(exit);
    else triggers.cancel(exit);
  };

  orders.onFill((order, opened) => {
    const waitingExits = triggers.open().filter(({ orderId }) => orderId === order.id);
    if (opened) for (const exit of waitingExits) protect(exit, order, opened);
    // The order can have closed a part of what other orders have opened.
    for (const exit of triggers.open()) limitToOpened(exit);
  });

  return {
    /** Attaches an exit to an order, which can be filled already. Cancels it if there is nothing to protect. */
    attach: (exit: Trigger, order: FuturesOrder) => {
      const isHeld = positions.of(order.userId).some(({ id }) => id === order.positionId);
      if (order.opened && isHeld) protect(exit, order, order.opened);
      else if (order.status === 'open') triggers.push(exit);
      else triggers.cancel(exit);
    },
    /** Whether exits protect what the order has opened. */
    hasExits: ({ id }: FuturesOrder) => triggers.open().some(({ openingOrderId }) => openingOrderId === id),
  };
};
