import type { Triggers } from './equalExits';
import type { FutureTriggerOrder } from './triggerOrder';

// Trigger orders wait until the market reaches a price. Exits, which are take-profits and stop-losses, are trigger orders that
// belong to a position or to another order. These functions list them by that order or position, and update the lists.

/** Open trigger orders. An update only replaces the list that it affects; all others keep their object identity. */
export interface LiveTriggers {
  byId: Partial<Record<string, FutureTriggerOrder>>;
  /** Exits by the id of the order, trigger order or position that they belong to. */
  exitsByOwner: Partial<Record<string, Triggers>>;
}

/** Id of the order, trigger order or position that the exit belongs to. Undefined for independent trigger orders. */
export const ownerIdOf = (trigger?: FutureTriggerOrder): string | undefined =>
  trigger?.trigger_position_id ?? trigger?.trigger_order_id ?? trigger?.trigger_trigger_id;

/** Ids under which an exit is listed. That of a filled order is listed for its position, too. */
const listedIdsOf = (trigger?: FutureTriggerOrder): readonly string[] =>
  [trigger?.trigger_position_id, trigger?.trigger_order_id ?? trigger?.trigger_trigger_id].filter(
    (id) => id !== undefined,
  );

/** Lists all open trigger orders. */
export const toLiveTriggers = (triggers: Triggers): LiveTriggers => {
  const byId: LiveTriggers['byId'] = {};
  // If a trigger order has several records, the last one counts.
  for (const trigger of triggers) {
    if (trigger.isOpen) byId[trigger.trigger_id] = trigger;
    else delete byId[trigger.trigger_id];
  }
  const exitsByOwner: Record<string, FutureTriggerOrder[]> = {};
  for (const trigger of Object.values(byId))
    for (const id of listedIdsOf(trigger)) if (trigger) (exitsByOwner[id] ??= []).push(trigger);
  return { byId, exitsByOwner };
};

/** Adds, replaces or removes one trigger order. Closed ones are removed. */
export const withUpdatedTrigger = (
  { byId, exitsByOwner }: LiveTriggers,
  trigger: FutureTriggerOrder,
): LiveTriggers => {
  const { trigger_id: id, isOpen } = trigger;
  const previous = byId[id];
  const ownerIds = isOpen ? listedIdsOf(trigger) : [];
  const groups = { ...exitsByOwner };
  for (const ownerId of new Set([...listedIdsOf(previous), ...ownerIds])) {
    const group = groups[ownerId] ?? [];
    const others = group.filter((other) => other.trigger_id !== id);
    if (!ownerIds.includes(ownerId)) groups[ownerId] = others;
    else if (others.length === group.length) groups[ownerId] = [...group, trigger];
    else groups[ownerId] = group.map((other) => (other.trigger_id === id ? trigger : other));
  }
  const triggersById = { ...byId, [id]: trigger };
  if (!isOpen) delete triggersById[id];
  return { byId: triggersById, exitsByOwner: groups };
};
