import { defer, type Observable, switchMap, tap } from 'rxjs';
import { begunWith, forgetBeginning, keepBeginning } from '@/change/lost/begunWith';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { changeFutures } from '@/futures/requests';
import { now } from '@/network/clock/now';
import type { Fields } from '@/network/request/ask';

let lastId = 0;
/** The time, and another one for each transfer. */
const nextId = (): string => {
  lastId = Math.max(now(), lastId + 1);
  return String(lastId);
};

/** The id under which the service moves margin once: a request that is sent again, however late, has the same. */
const transferIdOf = async (thing: string, once?: string): Promise<string> => {
  const known = once && begunWith(thing, once);
  if (known) return known;
  const id = nextId();
  if (once) await keepBeginning(thing, once, id);
  return id;
};

/** Moves margin into an isolated position, or out of it. */
export const transferFuturesMargin = (request: Fields, once?: string): Observable<unknown> => {
  const thing = `futures/marginTransfer/${String(request.position_id)}`;
  return defer(() => transferIdOf(thing, once)).pipe(
    switchMap((client_id) =>
      changeFutures('/account/margin', { ...request, client_id }, { once: once ?? client_id }),
    ),
    tap(() => {
      if (once) void forgetBeginning(thing, once);
      refreshAccountDetail();
    }),
  );
};
