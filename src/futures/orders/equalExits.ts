import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type FutureTriggerOrder } from './triggerOrder';

// Exits are take-profits and stop-losses: orders that close a position, or a part of it, when a price is reached. The server can have
// several records for what users see as one exit:
//
// - `exitsOfOrder`: while an order is partly filled, one record protects the filled part, and the other waits for the rest.
// - `mergeEqualExits`: a split order consists of several orders, and each has its own exit.

export type Triggers = readonly FutureTriggerOrder[];

/** At which price an exit closes, as a text for comparison. */
const priceKeyOf = ({ trigger_type, trigger_price, trigger_price_type, price = '0' }: FutureTriggerOrder) =>
  [trigger_type, Number(trigger_price), trigger_price_type, Number(price)].join();

const haveSamePrice = (exit: FutureTriggerOrder, other: FutureTriggerOrder): boolean =>
  priceKeyOf(exit) === priceKeyOf(other);

/** Whether two records are the exit of the same partly filled order: one for the filled part, and one for the rest. */
export const isOtherHalf = (exit: FutureTriggerOrder, other: FutureTriggerOrder): boolean =>
  exit.trigger_order_id !== undefined &&
  exit.trigger_order_id === other.trigger_order_id &&
  // Only the record for the filled part belongs to a position.
  exit.trigger_position_id !== other.trigger_position_id &&
  haveSamePrice(exit, other);

/** Adds the quantities of other records to an exit. Without an `amount`, it closes the whole position. */
const mergeInto = (exit: FutureTriggerOrder, others: Triggers): FutureTriggerOrder => {
  if (!others.length) return exit;
  const otherAmounts = others.map(({ amount = 0 }) => amount);
  return {
    ...exit,
    amount: exit.amount && SafeDecimal.sum(exit.amount, ...otherAmounts).toFixed(),
    equal_ids: others.map(({ trigger_id }) => trigger_id),
  };
};

/**
 * Merges exits that have the same price, and belong to the same position or split order. They are then edited and cancelled
 * together. `splitIds` maps the id of each order to that of the split order to which it belongs.
 */
export const mergeEqualExits = (triggers: Triggers, splitIds?: ReadonlyMap<string, string>): Triggers => {
  const keyOf = (trigger: FutureTriggerOrder): string => {
    const { trigger_id, trigger_position_id, trigger_order_id = '', position_side, type } = trigger;
    const owner = trigger_position_id ?? splitIds?.get(trigger_order_id);
    // Never merged.
    if (!owner || trigger.trigger_price === undefined) return trigger_id;
    const closesWholePosition = trigger.amount === undefined;
    return [owner, position_side, type, priceKeyOf(trigger), closesWholePosition].join();
  };
  const groups = new Map<string, { first: FutureTriggerOrder; others: FutureTriggerOrder[] }>();
  for (const trigger of triggers) {
    const group = groups.get(keyOf(trigger));
    if (group) group.others.push(trigger);
    else groups.set(keyOf(trigger), { first: trigger, others: [] });
  }
  return [...groups.values()].map(({ first, others }) => mergeInto(first, others));
};

export const noTriggers: Triggers = [];

/**
 * Take-profits or stop-losses of an open order, the latest one last. Merges those with the same price, including the records that
 * protect a filled part of the order.
 */
export const exitsOfOrder = (triggers: Triggers = noTriggers, mode: 'tp' | 'sl'): Triggers => {
  // Records that belong to a position protect the filled part. The others wait until the order is filled.
  const waiting = triggers.filter(
    (trigger) => exitKindOf(trigger) === mode && trigger.trigger_position_id === undefined,
  );
  const latestAtEachPrice = waiting.filter(
    (exit, i) => !waiting.slice(i + 1).some((later) => haveSamePrice(later, exit)),
  );
  return latestAtEachPrice.map((exit) =>
    mergeInto(
      exit,
      triggers.filter((other) => other !== exit && haveSamePrice(other, exit)),
    ),
  );
};
