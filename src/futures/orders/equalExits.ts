import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type FutureTriggerOrder } from './triggerOrder';

// Exits are take-profits and stop-losses: orders that close a position, or a part of it, when a price is reached. Several can have
// the same price, and users see these as one.

export type Triggers = readonly FutureTriggerOrder[];

/** At which price an exit closes, as a text for comparison. */
const termsOf = ({ trigger_type, trigger_price, trigger_price_type, price = '0' }: FutureTriggerOrder) =>
  [trigger_type, Number(trigger_price), trigger_price_type, Number(price)].join();

/** Whether two exits close at the same price. */
export const hasSameTerms = (exit: FutureTriggerOrder, other: FutureTriggerOrder): boolean =>
  termsOf(exit) === termsOf(other);

/**
 * Whether two records belong to the same exit. While an order is partly filled, its exit has two: one protects the filled part, and
 * already belongs to the position. The other waits for the rest of the order.
 */
export const isOtherHalf = (exit: FutureTriggerOrder, other: FutureTriggerOrder): boolean =>
  exit.trigger_order_id !== undefined &&
  exit.trigger_order_id === other.trigger_order_id &&
  exit.trigger_position_id !== other.trigger_position_id &&
  hasSameTerms(exit, other);

/**
 * Merges equal exits into one with their total quantity, as a split order has exits for each part. Exits are equal if they have
 * the same price, and belong to the same position or split order. They are edited and cancelled together. `splitIds` maps the id
 * of each order to that of the split order to which it belongs.
 */
export const mergeEqualExits = (triggers: Triggers, splitIds?: ReadonlyMap<string, string>): Triggers => {
  const merged = new Map<string, FutureTriggerOrder>();
  for (const trigger of triggers) {
    const {
      trigger_id: id,
      position_side,
      trigger_position_id,
      trigger_order_id = '',
      type,
      amount,
    } = trigger;
    const owner = trigger_position_id ?? splitIds?.get(trigger_order_id);
    // Exits without an owner or a price are never merged, and those for a whole position (no `amount`) only with each other.
    const key =
      owner && trigger.trigger_price !== undefined
        ? [owner, position_side, type, termsOf(trigger), amount === undefined].join()
        : id;
    const addTo = (earlier: FutureTriggerOrder): FutureTriggerOrder => ({
      ...earlier,
      amount: amount && new SafeDecimal(amount).plus(earlier.amount ?? 0).toFixed(),
      equal_ids: [...(earlier.equal_ids ?? []), id],
    });
    const equalExit = merged.get(key);
    merged.set(key, equalExit ? addTo(equalExit) : trigger);
  }
  return [...merged.values()];
};

export const noTriggers: Triggers = [];

/**
 * Take-profits or stop-losses of an open order, the latest one last. Returns one exit for each price, with the total quantity of all
 * records at this price. Unlike `mergeEqualExits`, this includes records that already belong to the position, as they protect a
 * filled part of the order: see `isOtherHalf`.
 */
export const exitsOfOrder = (triggers: Triggers = noTriggers, mode: 'tp' | 'sl'): Triggers => {
  // These wait until the order is filled.
  const waiting = triggers.filter(
    (trigger) => exitKindOf(trigger) === mode && trigger.trigger_position_id === undefined,
  );
  const latestAtEachPrice = waiting.filter(
    (exit, i) => !waiting.slice(i + 1).some((later) => hasSameTerms(later, exit)),
  );
  return latestAtEachPrice.map((exit) => {
    const others = triggers.filter((other) => other !== exit && hasSameTerms(other, exit));
    if (!others.length) return exit;
    const amounts = others.map(({ amount = 0 }) => amount);
    return {
      ...exit,
      amount: exit.amount && SafeDecimal.sum(exit.amount, ...amounts).toFixed(),
      equal_ids: others.map(({ trigger_id }) => trigger_id),
    };
  });
};
