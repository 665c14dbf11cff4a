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
import { firstSearchOf } from './firstSearches';
import { canStillArrive, findPendingRequests, lockKeyOf } from './pendingRequests';
import type { ChangeIntent, PendingRequest } from './requestTypes';
import { PossibleResult } from './search';
import { readPendingRequests, removeRequest } from './storedRequests';

// If the response to a request is lost, such as one that sets the leverage to 20, the request can still reach the server minutes
// later. If the user has set the leverage to 10 meanwhile, the older request conflicts with it: it would replace the 10. This file
// finds such requests, and warns the user.

/** Milliseconds between two searches. */
const pollInterval = 5000;
/** Maximum time in milliseconds for which a search delays the next request. */
const searchLimit = 3000;

/**
 * Whether the server's data proves that a request without a response has arrived. False if it may still arrive, and if the search
 * fails. Also false for a `PossibleResult`, which another device may have caused.
 */
const hasArrived = ({ id, since }: PendingRequest): Observable<boolean> =>
  defer(() => {
    // Each kind of request has its own search, which is only kept in memory. After a restart of the app, nothing is found.
    const search = firstSearchOf<unknown>(id, () => EMPTY);
    return search({ id, since, hasLaterChange: true });
  }).pipe(
    map((found) => found !== undefined && !(found instanceof PossibleResult)),
    timeout(searchLimit),
    catchError(() => of(false)),
    defaultIfEmpty(false),
  );

/**
 * Finds older requests of the same kind that can still arrive. Call this before sending the new request: the leverage of 20 proves
 * that the older request has arrived, but only until the new one replaces it.
 */
export const findConflicts = async (key: string, intent: ChangeIntent): Promise<PendingRequest[]> => {
  const pending = (await findPendingRequests(key)).filter(
    (one) =>
      one.kind === intent.kind &&
      one.fingerprint !== intent.fingerprint &&
      // Requests with a second step, such as an order with a stop-loss, have notices of their own: see `trackRequests`.
      !one.followUp &&
      canStillArrive(one),
  );
  const arrivals = await Promise.all(pending.map((one) => firstValueFrom(hasArrived(one))));
  return pending.filter((_, i) => !arrivals[i]);
};

/**
 * Warns the user that a setting was accepted while older requests can still replace it. If one does, a second notice says so.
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
        // While the user changes the same setting again, that change searches for older requests itself.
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
