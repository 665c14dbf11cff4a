import { firstValueFrom } from 'rxjs';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { type CustomFuturesOrder, getActiveOrders } from './customOrders';
import type { TriggerReference } from './triggerChanges';
import type { FutureTriggerOrder } from './triggerOrder';
import { allPages, queryPendingTriggers } from './triggerRequests';

// Checks before a change that orders are still open, as displayed lists can be outdated.

/** Fetches the latest state of an open order. Throws if it has been filled or cancelled. */
export const fetchOpenOrder = async ({ id, symbol }: Pick<CustomFuturesOrder, 'id' | 'symbol'>) => {
  const rows = await firstValueFrom(allPages((page) => getActiveOrders({ symbol, ...page })));
  const openOrder = rows.find((order) => order.id === id);
  if (!openOrder) throw orderGoneError();
  return openOrder;
};

/**
 * Throws if one of a pair's trigger orders has been triggered or cancelled. Returns all pending ones. Exits at the same price are
 * displayed as a single order: `equal_ids` are the ids of the others, which must be pending, too.
 */
export const requirePendingTriggers = async (
  displayedTriggers: readonly TriggerReference[],
): Promise<readonly FutureTriggerOrder[]> => {
  const [first] = displayedTriggers;
  if (!first) return [];
  const rows = await firstValueFrom(queryPendingTriggers(first.symbol));
  const ids = displayedTriggers.flatMap(({ trigger_id, equal_ids = [] }) => [trigger_id, ...equal_ids]);
  if (ids.some((id) => !rows.some(({ trigger_id }) => trigger_id === id))) throw orderGoneError();
  return rows;
};
