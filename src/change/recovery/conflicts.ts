import {
  catchError,
  defaultIfEmpty,
  defer,
  EMPTY,
  exhaustMap,
  filter,
  firstValueFrom,
  map,
  type Observable,
  of,
  take,
  takeUntil,
  takeWhile,
  timeout,
  timer,
} from 'rxjs';
import { $st } from '@/base/texts/translate';
import { isBusy, notifyChanged } from '@/change/busy';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { userChange$ } from '@/network/user/userChange';
import { canStillArrive, findPendingRequests, lockKeyOf } from './pendingRequests';
import { firstSearchOf, PossibleResult } from './search';
import { type ChangeIntent, type PendingRequest, readPendingRequests, removeRequest } from './storedRequests';

/** Milliseconds between two searches. */
const pollInterval = 5000;
/** Maximum time in milliseconds for which a search delays the next request. */
const searchLimit = 3000;

/** Whether the records show a request whose response was lost. False after a restart of the app, when its search is gone. */
const hasArrived = ({ id, since }: PendingRequest): Observable<boolean> =>
  defer(() => firstSearchOf<unknown>(id, () => EMPTY)({ id, since, hasLaterChange: true })).pipe(
    map((found) => found !== undefined && !(found instanceof PossibleResult)),
    timeout(searchLimit),
    catchError(() => of(false)),
    defaultIfEmpty(false),
  );

/**
 * Finds older requests of the same kind that can still arrive, without those that `trackRequests` reports. Call this before sending
 * the new request, which replaces the settings that prove the older ones.
 */
export const findConflicts = async (key: string, intent: ChangeIntent): Promise<PendingRequest[]> => {
  const pending = (await findPendingRequests(key)).filter(
    (one) => one.what === intent.what && one.chosen !== intent.chosen && !one.followUp && canStillArrive(one),
  );
  const arrivals = await Promise.all(pending.map((one) => firstValueFrom(hasArrived(one))));
  return pending.filter((_, i) => !arrivals[i]);
};

/**
 * Warns the user that a setting was accepted while older requests are pending. If the leverage is now 10, a lost request for 20 can
 * still arrive and replace it. If it does, a second notice follows.
 */
export const warnOfConflicts = (key: string, conflicts: readonly PendingRequest[]): void => {
  const lockKey = lockKeyOf(key);
  if (conflicts.length) showPersistentNotice($st('change_rival'), lockKey);
  for (const conflict of conflicts)
    timer(pollInterval, pollInterval)
      .pipe(
        takeWhile(
          () => canStillArrive(conflict) && readPendingRequests(key).some(({ id }) => id === conflict.id),
        ),
        exhaustMap(() => hasArrived(conflict)),
        // A change in progress finds the request itself.
        filter((isThere) => isThere && !isBusy(lockKey)),
        take(1),
        takeUntil(userChange$),
      )
      .subscribe(() => {
        void removeRequest(key, conflict.id);
        notifyChanged(lockKey);
        showPersistentNotice($st('change_overtaken'), lockKey);
      });
};
