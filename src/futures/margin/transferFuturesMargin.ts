import { defer, type Observable, switchMap, tap } from 'rxjs';
import { readRequestValue, removeRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { changeFutures } from '@/futures/requests';
import { now } from '@/network/clock/now';
import type { Fields } from '@/network/request/requests';

/** Into the position, or out of it. */
export type MarginDirection = 'in' | 'out';

let lastId = 0;
/** A new `client_id`. The server expects a time in milliseconds: the current one, increased if needed to be unique. */
const newClientId = (): string => {
  lastId = Math.max(now(), lastId + 1);
  return String(lastId);
};

/**
 * Returns the `client_id` of a transfer, by which the server recognizes a repeated request. It is stored on the device by the app's
 * own `requestId`, so that retries send the same one, also after a restart.
 */
const clientIdOf = async (lockKey: string, requestId?: string): Promise<string> => {
  const storedId = requestId && readRequestValue(lockKey, requestId);
  if (storedId) return storedId;
  const newId = newClientId();
  if (requestId) await saveRequestValue(lockKey, requestId, newId);
  return newId;
};

/** Adds margin to an isolated position, or withdraws it. `requestId`: the app's id of the change, the same for its retries. */
export const transferFuturesMargin = (request: Fields, requestId?: string): Observable<unknown> => {
  const lockKey = `futures/marginTransfer/${String(request.position_id)}`;
  return defer(() => clientIdOf(lockKey, requestId)).pipe(
    switchMap((client_id) =>
      changeFutures('/account/margin', { ...request, client_id }, { requestId: requestId ?? client_id }),
    ),
    tap(() => {
      if (requestId) void removeRequestValue(lockKey, requestId);
      refreshAccountDetail();
    }),
  );
};
