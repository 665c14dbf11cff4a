import { isOtherHalf } from '@/futures/orders/equalExits';
import type { TriggerReference } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Exit } from './exit';
import type { ExitTarget } from './exitOrders';
import type { AssignedExit } from './setManualExits';

// The user sees and edits equal exits (take-profits or stop-losses) as one, but the exchange has several. For example, two orders
// have opened a position, each with a stop-loss at the same price. An exit of an order can only close the part that this order has
// opened. So each of these exits is replaced by its own new one.

type Triggers = readonly FutureTriggerOrder[];

/** A new exit, and the existing ones that it replaces. */
export interface Replacement extends AssignedExit {
  /** Cancelled once the new exit is set. Undefined if it replaces none. */
  old?: TriggerReference;
}

const toReference = ([first, ...others]: Triggers): TriggerReference | undefined =>
  first && {
    trigger_id: first.trigger_id,
    symbol: first.symbol,
    equal_ids: others.map(({ trigger_id }) => trigger_id),
  };

/** Undefined if one of the exits closes everything. */
const totalOf = (exits: Triggers): string | undefined =>
  exits.some(({ type, amount }) => type === 'CLOSE' || amount === undefined)
    ? undefined
    : exits.reduce((sum, { amount = 0 }) => sum.plus(amount), new SafeDecimal(0)).toFixed();

/**
 * While an order is partly filled, each of its exits has two records: for the filled part, and for the rest. Adds those that are
 * missing in `exits`.
 */
const withHalves = (exits: Triggers, pending: Triggers): Triggers =>
  pending.filter((other) => exits.includes(other) || exits.some((one) => isOtherHalf(one, other)));

/**
 * Estimates the quantity that an order has opened. Each of its exits in the position closes all of that, or less if the user has
 * chosen so. So the largest one comes closest.
 */
const quantityOpenedBy = (orderId: string, pending: Triggers): SafeDecimal => {
  const openedQuantities = pending
    .filter((other) => other.trigger_order_id === orderId && other.trigger_position_id !== undefined)
    .map(({ amount = 0 }) => amount);
  return SafeDecimal.max(0, ...openedQuantities);
};

/** The part of an edited exit that belongs to one order, or to the position itself. */
interface Part {
  /** Undefined for the exit of the position itself. */
  orderId: string | undefined;
  existingExits: Triggers;
}
interface NewPart extends Part {
  /** Undefined closes everything. */
  quantity: string | undefined;
}

const closesNothing = ({ quantity }: NewPart) => quantity === '0';

/** The part of the position itself is the last one. */
const splitByOrder = (exits: Triggers): Part[] => {
  const orderIds = new Set(exits.flatMap(({ trigger_order_id }) => trigger_order_id ?? []));
  return [...orderIds, undefined].map((orderId) => ({
    orderId,
    existingExits: exits.filter(({ trigger_order_id }) => trigger_order_id === orderId),
  }));
};

/** For a new price, which also applies to the unfilled rest of an order. */
const keepQuantities = (parts: readonly Part[], pending: Triggers): NewPart[] =>
  parts.map(({ orderId, existingExits }) => {
    const allExits = withHalves(existingExits, pending);
    return { orderId, existingExits: allExits, quantity: totalOf(allExits) };
  });

/**
 * For a new quantity: each order gets as much as it has opened, and the position itself gets the rest. For example, if two orders
 * have opened 1 and 2, a quantity of 5 becomes 1, 2 and 2.
 */
const distributeQuantity = (quantity: Numeric, parts: readonly Part[], pending: Triggers): NewPart[] => {
  let rest = new SafeDecimal(quantity);
  return parts.map((part) => {
    const ownQuantity =
      part.orderId === undefined ? rest : SafeDecimal.min(rest, quantityOpenedBy(part.orderId, pending));
    rest = rest.minus(ownQuantity);
    return { ...part, quantity: ownQuantity.toFixed() };
  });
};

/** Returns the exits to create when the user edits one. `pending`: all trigger orders of the pair, which include the exits. */
export const replacementsOf = (exit: Exit, target: ExitTarget, pending: Triggers): Replacement[] => {
  const edited = pending.filter(
    ({ trigger_id }) => trigger_id === exit.id || exit.equalIds?.includes(trigger_id),
  );
  // The exit of an open order, which can be partly filled. The rest of this function is for exits of positions.
  if (!target.positionId) return [{ exit, target, old: toReference(withHalves(edited, pending)) }];
  const isNew = edited.length === 0;
  if (isNew) return [{ exit, target }];
  // An exit without a quantity closes everything, and counts as 0 here.
  const isQuantityChanged = Number(totalOf(edited) ?? 0) !== Number(exit.quantity ?? 0);
  // One exit that closes everything replaces all parts.
  if (isQuantityChanged && !exit.quantity) return [{ exit, target, old: toReference(edited) }];

  const parts = splitByOrder(edited);
  const newParts = isQuantityChanged
    ? distributeQuantity(exit.quantity ?? 0, parts, pending)
    : keepQuantities(parts, pending);
  const exitsWithoutSuccessor = newParts.filter(closesNothing).flatMap(({ existingExits }) => existingExits);
  const partsToSet = newParts.filter((part) => !closesNothing(part));
  return partsToSet.map(({ orderId, existingExits, quantity }, i) => ({
    exit: { ...exit, quantity },
    target: orderId ? { ...target, positionId: undefined, orderId } : target,
    // Exits without a successor are cancelled together with those of the first part.
    old: toReference(i === 0 ? [...existingExits, ...exitsWithoutSuccessor] : existingExits),
  }));
};
