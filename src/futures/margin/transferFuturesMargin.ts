import { defer, type Observable, switchMap, tap } from 'rxjs';
import { removeValueBefore, saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { changeFutures } from '@/futures/requests';
import { now } from '@/network/clock/now';
import type { Fields } from '@/network/request/requests';

/** Into the position, or out of it. */
export type MarginDirection = 'in' | 'out';

let lastId = 0;
/** The server expects a time in milliseconds as id: the current one, increased if needed to be unique. */
const nextId = (): string => {
  lastId = Math.max(now(), lastId + 1);
  return String(lastId);
};

/** Idempotency key of a transfer. Retries use the same one, also after a restart. */
const transferIdOf = async (lockKey: string, requestId?: string): Promise<string> => {
  // Usually, this storage contains values to compare after a lost response. Here, it only keeps the key for retries.
  const known = requestId && valueBeforeRequest(lockKey, requestId);
  if (known) return known;
  const id = nextId();
  if (requestId) await saveValueBefore(lockKey, requestId, id);
  return id;
};

/** Adds margin to an isolated position, or withdraws it. `requestId`: id of the change, which is the same for its retries. */
export const transferFuturesMargin = (request: Fields, requestId?: string): Observable<unknown> => {
  const lockKey = `futures/marginTransfer/${String(request.position_id)}`;
  return defer(() => transferIdOf(lockKey, requestId)).pipe(
    switchMap((client_id) =>
      changeFutures('/account/margin', { ...request, client_id }, { requestId: requestId ?? client_id }),
    ),
    tap(() => {
      if (requestId) void removeValueBefore(lockKey, requestId);
      refreshAccountDetail();
    }),
  );
};
