import {
  catchError,
  defaultIfEmpty,
  defer,
  EMPTY,
  exhaustMap,
  first,
  firstValueFrom,
  map,
  of,
  takeUntil,
  takeWhile,
  timeout,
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
import { CancelledSince, PossibleResult, savedResultSearch } from './search';
import type { ChangeIntent, PendingRequest } from './storedRequests';

/** Polling interval in milliseconds. */
const pollInterval = 5000;

/** Maximum time in milliseconds for which the search for earlier requests delays the next one. */
const searchLimit = 3000;

const watched = new Set<string>();

/**
 * Waits until a conflicting request takes effect, or can no longer arrive. `time` is that of its last attempt; records older than
 * `since` can't belong to it.
 */
const watch = async (lockKey: string, { id, since, time }: PendingRequest): Promise<void> => {
  // After a restart of the app, there is no search function.
  const look = savedResultSearch(id);
  if (!look || watched.has(id)) return;
  watched.add(id);
  const applied = await firstValueFrom(
    timer(pollInterval, pollInterval).pipe(
      takeWhile(() => isRequestUnresolved(id) && now() - time < maxDeliveryTime),
      // `isFollowed`: a newer change was accepted. Searches that compare with the value before the request fail then; those for a
      // new state, such as a leverage of 20, still find it.
      exhaustMap(() => look({ id, since, isFollowed: true }).pipe(catchError(() => EMPTY))),
      // A result that was cancelled since has no effect on the newer setting.
      first((found) => found !== undefined && !(found instanceof CancelledSince)),
      // Undefined while another change with the same lock key is running, as that change finds the request itself.
      exhaustMap(() => resolvePendingRequest(id)),
      takeUntil(userChange$),
      defaultIfEmpty(undefined),
      catchError(() => [undefined]),
    ),
  );
  watched.delete(id);
  if (!applied) return;
  notifyChanged(lockKey);
  showPersistentNotice($st('change_overtaken'), lockKey);
};

/** Whether the server's records show that a request has arrived, although its response was lost. It can't arrive again then. */
const hasArrived = ({ id, since }: PendingRequest): Promise<boolean> => {
  const look = savedResultSearch(id);
  if (!look) return Promise.resolve(false);
  return firstValueFrom(
    defer(() => look({ id, since, isFollowed: true })).pipe(
      map((found) => found !== undefined && !(found instanceof PossibleResult)),
      timeout(searchLimit),
      catchError(() => of(false)),
      defaultIfEmpty(false),
    ),
  );
};

/**
 * Finds older requests of the same kind that can still arrive. Call this before sending the new request, which replaces the settings
 * that prove the older ones. `key` is the storage key of pending requests.
 */
export const findConflicts = async (key: string, intent: ChangeIntent): Promise<PendingRequest[]> => {
  const pending = await findConflictingRequests(key, intent);
  const arrivals = await Promise.all(pending.map(hasArrived));
  return pending.filter((_, index) => !arrivals[index]);
};

/**
 * Warns the user that a setting was accepted while older requests of the same kind are pending. If the leverage is now 10, a lost
 * request for 20 can still arrive and replace it. If it does, a second notice follows.
 */
export const warnOfConflicts = (lockKey: string, conflicts: readonly PendingRequest[]): void => {
  if (!conflicts.length) return;
  showPersistentNotice($st('change_rival'), lockKey);
  for (const conflict of conflicts) void watch(lockKey, conflict);
};
