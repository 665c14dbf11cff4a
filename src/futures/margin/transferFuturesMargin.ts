import { defer, type Observable, switchMap, tap } from 'rxjs';
import { removeValueBefore, saveValueBefore, valueBeforeRequest } from '@/change/recovery/valueBeforeRequest';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { changeFutures } from '@/futures/requests';
import { now } from '@/network/clock/now';
import type { Fields } from '@/network/request/requests';

let lastId = 0;
/** The time, and another one for each transfer. */
const nextId = (): string => {
  lastId = Math.max(now(), lastId + 1);
  return String(lastId);
};

/** The id under which the service moves margin once: a request that is sent again, however late, has the same. */
const transferIdOf = async (lockKey: string, once?: string): Promise<string> => {
  const known = once && valueBeforeRequest(lockKey, once);
  if (known) return known;
  const id = nextId();
  if (once) await saveValueBefore(lockKey, once, id);
  return id;
};

/** Moves margin into an isolated position, or out of it. */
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
