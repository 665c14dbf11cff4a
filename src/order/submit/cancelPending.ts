import { map, type Observable } from 'rxjs';
import type { ChangeTools } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { orderGoneError } from './orderGoneError';

interface PendingOrder {
  /** Sends the cancellation. */
  request: (requestId: string) => Observable<unknown>;
  /** Reads the order's record: true if it was cancelled, false if it was executed, `undefined` while it is pending. */
  wasCancelled: (sent: SentRequest) => Observable<boolean | undefined>;
  /** Creates the error for an order that was executed before the cancellation. */
  tooLate?: () => unknown;
}

/**
 * A step of a change that cancels a pending order. After a lost response, its record decides: an order that is no longer pending
 * may also have been executed.
 */
export const cancelPending = async (
  { send }: Pick<ChangeTools, 'send'>,
  { request, wasCancelled, tooLate = orderGoneError }: PendingOrder,
): Promise<void> => {
  const isCancelled = await send((requestId) => request(requestId).pipe(map(() => true)), wasCancelled);
  if (!isCancelled) throw tooLate();
};
