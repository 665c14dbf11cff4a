import { isOtherHalf } from '@/futures/orders/equalExits';
import type { TriggerReference } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Exit } from './exit';
import type { ExitTarget } from './exitOrders';
import type { AssignedExit } from './setManualExits';

type Triggers = readonly FutureTriggerOrder[];

interface Replacement extends AssignedExit {
  /** The existing exits that the new one replaces. */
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

/** The exits of an order show how much it has opened: the largest quantity of those that already belong to the position. */
const quantityOpenedBy = (orderId: string, pending: Triggers): SafeDecimal => {
  const openedQuantities = pending
    .filter((other) => other.trigger_order_id === orderId && other.trigger_position_id !== undefined)
    .map(({ amount = 0 }) => amount);
  return SafeDecimal.max(0, ...openedQuantities);
};

/**
 * Distributes a new quantity by order id: each order gets as much as it has opened, and the exit of the position itself
 * (`undefined`) gets the rest. For example, if two orders have opened 1 and 2, a quantity of 5 becomes 1, 2 and 2.
 */
const distributeQuantity = (quantity: Numeric, orderIds: readonly string[], pending: Triggers) => {
  const quantities = new Map<string | undefined, string>();
  let rest = new SafeDecimal(quantity);
  for (const orderId of orderIds) {
    const ownQuantity = SafeDecimal.min(rest, quantityOpenedBy(orderId, pending));
    quantities.set(orderId, ownQuantity.toFixed());
    rest = rest.minus(ownQuantity);
  }
  return quantities.set(undefined, rest.toFixed());
};

/**
 * Returns the exits to create when the user edits an exit, which is a take-profit or stop-loss.
 *
 * The user sees and edits equal exits as one, but the exchange has several. For example, two orders have opened a position, each
 * with a stop-loss at the same price. An exit of an order can only close the part that this order has opened. So each of these
 * exits is replaced by its own new one.
 *
 * `pending`: all trigger orders of the pair, which include the exits.
 */
export const replacementsOf = (exit: Exit, target: ExitTarget, pending: Triggers): Replacement[] => {
  const edited = pending.filter(
    ({ trigger_id }) => trigger_id === exit.id || exit.equalIds?.includes(trigger_id),
  );
  // The exit of an open order, which can be partly filled. The rest of this function is for exits of positions.
  if (!target.positionId) return [{ exit, target, old: toReference(withHalves(edited, pending)) }];
  const isNew = edited.length === 0;
  // True if the user has only changed the price. An exit without a quantity closes everything, and counts as 0 here.
  const hasSameQuantity = Number(totalOf(edited) ?? 0) === Number(exit.quantity ?? 0);
  const closesAllFromNowOn = !hasSameQuantity && !exit.quantity;
  if (isNew || closesAllFromNowOn) return [{ exit, target, old: toReference(edited) }];

  const orderIds = [...new Set(edited.flatMap(({ trigger_order_id }) => trigger_order_id ?? []))];
  const newQuantities = hasSameQuantity
    ? undefined
    : distributeQuantity(exit.quantity ?? 0, orderIds, pending);
  // `undefined` stands for the exit of the position itself.
  const parts = [...orderIds, undefined].map((orderId) => {
    const ownExits = edited.filter(({ trigger_order_id }) => trigger_order_id === orderId);
    // A new quantity is only for what is open already.
    if (newQuantities) return { orderId, old: ownExits, quantity: newQuantities.get(orderId) };
    // A new price also applies to the unfilled rest of an order.
    const old = withHalves(ownExits, pending);
    return { orderId, old, quantity: totalOf(old) };
  });
  const isEmpty = ({ quantity }: (typeof parts)[number]) => quantity === '0';
  const oldWithoutSuccessor = parts.filter(isEmpty).flatMap(({ old }) => old);
  return parts
    .filter((part) => !isEmpty(part))
    .map(({ orderId, old, quantity }, i) => ({
      exit: { ...exit, quantity },
      target: orderId ? { ...target, positionId: undefined, orderId } : target,
      // Exits without a successor are cancelled together with those of the first part.
      old: toReference(i === 0 ? [...old, ...oldWithoutSuccessor] : old),
    }));
};
