import { defer, type Observable, switchMap, tap } from 'rxjs';
import { removeValueBefore, saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { changeFutures } from '@/futures/requests';
import { now } from '@/network/clock/now';
import type { Fields } from '@/network/request/requests';

let lastId = 0;
/** Current time in milliseconds, increased if needed to be unique. */
const nextId = (): string => {
  lastId = Math.max(now(), lastId + 1);
  return String(lastId);
};

/** Idempotency key of a transfer. Retries use the same one, also after a restart. */
const transferIdOf = async (lockKey: string, once?: string): Promise<string> => {
  const known = once && valueBeforeRequest(lockKey, once);
  if (known) return known;
  const id = nextId();
  if (once) await saveValueBefore(lockKey, once, id);
  return id;
};

/** Adds margin to an isolated position, or withdraws it. `once`: id of the change, which is the same for its retries. */
export const transferFuturesMargin = (request: Fields, once?: string): Observable<unknown> => {
  const lockKey = `futures/marginTransfer/${String(request.position_id)}`;
  return defer(() => transferIdOf(lockKey, once)).pipe(
    switchMap((client_id) =>
      changeFutures('/account/margin', { ...request, client_id }, { once: once ?? client_id }),
    ),
    tap(() => {
      if (once) void removeValueBefore(lockKey, once);
      refreshAccountDetail();
    }),
  );
};
