import {
  catchError,
  defaultIfEmpty,
  EMPTY,
  exhaustMap,
  first,
  firstValueFrom,
  takeUntil,
  takeWhile,
  timer,
} from 'rxjs';
import { $st } from '@/base/texts/translate';
import { notifyChanged } from '@/change/busy';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import {
  findConflictingRequests,
  isRequestUnresolved,
  maxDeliveryTime,
  resolvePendingRequest,
} from './pendingRequests';
import { CancelledSince, knownLookOf } from './search';
import type { ChangeIntent, PendingRequest } from './storedRequests';

/** How often, in milliseconds, a change that is still on its way is looked for. */
const pace = 5000;

const watched = new Set<string>();

/** Looks until a change has arrived, or can't any more. */
const watch = async (lockKey: string, { id, since, time }: PendingRequest): Promise<void> => {
  const look = knownLookOf(id);
  if (!look || watched.has(id)) return;
  watched.add(id);
  const landed = await firstValueFrom(
    timer(pace, pace).pipe(
      takeWhile(() => isRequestUnresolved(id) && now() - time < maxDeliveryTime),
      exhaustMap(() => look({ id, since, isFollowed: true }).pipe(catchError(() => EMPTY))),
      first((found) => found !== undefined && !(found instanceof CancelledSince)),
      // While the same thing is being changed once more, that may replace it in its turn.
      exhaustMap(() => resolvePendingRequest(id)),
      takeUntil(userChange$),
      defaultIfEmpty(undefined),
      catchError(() => [undefined]),
    ),
  );
  watched.delete(id);
  if (!landed) return;
  notifyChanged(lockKey);
  showPersistentNotice($st('change_overtaken'), lockKey);
};

/**
 * A setting has just been accepted, or was found to stand, while another one of the same kind is still without an answer: leverage
 * 10, after 20 was lost on its way. If that arrives late, it replaces the one that was wanted last. Its user learns of it now, and
 * once more if it does.
 */
export const warnOfConflicts = async (lockKey: string, key: string, wish: ChangeIntent): Promise<void> => {
  const rivals = await findConflictingRequests(key, wish);
  if (!rivals.length) return;
  showPersistentNotice($st('change_rival'), lockKey);
  for (const rival of rivals) void watch(lockKey, rival);
};
