import { isOtherHalf } from '@/futures/orders/equalExits';
import type { TriggerReference } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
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
 * Returns the exits to create instead of an edited one. The user sees equal exits of a position as one. Each still belongs to the
 * order that has opened its part of the position, as the exchange limits the exits of an order to that part. `pending`: all
 * trigger orders of the pair.
 */
export const replacementsOf = (exit: Exit, target: ExitTarget, pending: Triggers): Replacement[] => {
  const edited = pending.filter(
    ({ trigger_id }) => trigger_id === exit.id || exit.equalIds?.includes(trigger_id),
  );
  /** Adds the second record that the exits of a partly filled order have: see `isOtherHalf`. */
  const withHalves = (exits: Triggers) =>
    pending.filter((other) => exits.includes(other) || exits.some((one) => isOtherHalf(one, other)));
  if (!target.positionId) return [{ exit, target, old: toReference(withHalves(edited)) }];
  // Whether the user has only changed the price.
  const hasSameQuantity = Number(totalOf(edited) ?? 0) === Number(exit.quantity ?? 0);
  const closesAllFromNowOn = !hasSameQuantity && !exit.quantity;
  const isNew = edited.length === 0;
  if (isNew || closesAllFromNowOn) return [{ exit, target, old: toReference(edited) }];

  // Each order gets as much of a new quantity as it has opened, and the position gets the rest.
  let unassignedQuantity = new SafeDecimal(exit.quantity ?? 0);
  const takeQuantityFor = (orderId: string | undefined) => {
    const openedQuantities = pending
      .filter((other) => other.trigger_order_id === orderId && other.trigger_position_id !== undefined)
      .map(({ amount = 0 }) => amount);
    const maxQuantity = orderId ? SafeDecimal.max(0, ...openedQuantities) : unassignedQuantity;
    const quantity = SafeDecimal.min(unassignedQuantity, maxQuantity);
    unassignedQuantity = unassignedQuantity.minus(quantity);
    return quantity.toFixed();
  };
  const orderIds = new Set(edited.flatMap(({ trigger_order_id }) => trigger_order_id ?? []));
  // The last part, without an order, belongs to the position.
  const parts = [...orderIds, undefined].map((orderId) => {
    const ownExits = edited.filter(({ trigger_order_id }) => trigger_order_id === orderId);
    const old = hasSameQuantity ? withHalves(ownExits) : ownExits;
    return {
      exit: { ...exit, quantity: hasSameQuantity ? totalOf(old) : takeQuantityFor(orderId) },
      target: orderId ? { ...target, positionId: undefined, orderId } : target,
      old,
    };
  });
  const isEmpty = ({ exit: { quantity } }: (typeof parts)[number]) => quantity === '0';
  const oldWithoutSuccessor = parts.filter(isEmpty).flatMap(({ old }) => old);
  return parts
    .filter((part) => !isEmpty(part))
    .map((part, i) => {
      // Exits without a successor are cancelled together with those of the first part.
      const old = i === 0 ? [...part.old, ...oldWithoutSuccessor] : part.old;
      return { ...part, old: toReference(old) };
    });
};
