import { firstValueFrom } from 'rxjs';
import { orderGoneError } from '@/order/submit/orderGoneError';
import { type CustomFuturesOrder, getActiveOrders } from './customOrders';
import type { FutureTriggerOrder } from './triggerOrder';
import { waitingTriggers } from './triggerRequests';

// What is changed must still be there: the lists on the screen can be late.

/** An open order as it is now. Throws when it has been filled meanwhile, or was cancelled. */
export const readOpenOrder = async ({ id, symbol }: Pick<CustomFuturesOrder, 'id' | 'symbol'>) => {
  const { rows } = await firstValueFrom(getActiveOrders({ symbol, limit: 100 }));
  const open = rows.find((order) => order.id === id);
  if (!open) throw orderGoneError();
  return open;
};

/** Throws if one of a pair's trigger orders was triggered or cancelled meanwhile. Returns all that are waiting. */
export const checkStillWaiting = async (
  shown: readonly Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>[],
): Promise<readonly FutureTriggerOrder[]> => {
  const [first] = shown;
  if (!first) return [];
  const rows = await firstValueFrom(waitingTriggers(first.symbol));
  if (shown.some((old) => !rows.some(({ trigger_id }) => trigger_id === old.trigger_id)))
    throw orderGoneError();
  return rows;
};
