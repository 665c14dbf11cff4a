import { useEffect, useState } from 'react';
import { catchError, defer, merge, of, repeat, startWith, switchMap, takeWhile } from 'rxjs';
import { useBusy } from '@/change/busy';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import { isTabLocked } from '@/platform/connection/tabs';
import { pendingChangeStore } from './pendingChangeStore';
import {
  findPendingRequests,
  fingerprintOf,
  maxDeliveryTime,
  ownPendingRequestsKey,
} from './pendingRequests';
import type { PendingRequest } from './requestTypes';
import { pendingRequestsChange$ } from './storedRequests';

// Views use these functions to find pending requests: sent, but without a response so far. They then warn the user, or accept an
// amount that the balance no longer covers, as the pending request may have used it. The parameter `dedupeKey` is what `dedupeBy`
// of the change returns for the user's choice.

interface Pending {
  requests: readonly PendingRequest[];
  /** This or another tab still waits for a response, which isn't lost yet. `requests` can be outdated when it arrives. */
  isWaiting: boolean;
}

const none: Pending = { requests: [], isWaiting: false };

const isIncluded = (requests: readonly PendingRequest[], dedupeKey: unknown): boolean => {
  const fingerprint = fingerprintOf(dedupeKey);
  return requests.some((one) => one.fingerprint === fingerprint);
};

/** Pending requests, and whether another tab is still waiting for a response (`isOtherTabWaiting`). */
const pendingInTabs = async (lockKey: string, kind: string) => {
  const key = await ownPendingRequestsKey(lockKey);
  const isOtherTabWaiting = (await findPendingRequests(key, kind)).length > 0 && (await isTabLocked(key));
  // Read again: while this tab checked the lock, the other one may have received the response.
  return { requests: await findPendingRequests(key, kind), isOtherTabWaiting };
};
/** Polling interval in milliseconds: a tab whose response is lost doesn't notify others. */
const pollInterval = 1000;

/** `useUnanswered` for code outside of views. */
export const isUnanswered = async (lockKey: string, dedupeKey: unknown): Promise<boolean> =>
  isIncluded(await findPendingRequests(await ownPendingRequestsKey(lockKey)), dedupeKey);

/** Pending requests of this and other tabs. `kind`: prefix of the kinds that count. */
const usePending = (lockKey: string, kind = ''): Pending => {
  const [pending, setPending] = useState(none);
  const isThisTabWaiting = useBusy(lockKey);
  useEffect(() => {
    const reading = merge(pendingRequestsChange$, userChange$, pendingChangeStore.changedElsewhere$)
      .pipe(
        startWith(undefined),
        switchMap(() =>
          defer(() => pendingInTabs(lockKey, kind)).pipe(
            repeat({ delay: pollInterval }),
            // Polls only while another tab waits for a response. For this tab that isn't needed: when its change ends,
            // `isThisTabWaiting` changes, and the effect runs again.
            takeWhile(({ isOtherTabWaiting }) => isOtherTabWaiting && !isThisTabWaiting, true),
            catchError(() => of({ requests: none.requests, isOtherTabWaiting: false })),
          ),
        ),
      )
      .subscribe(({ requests, isOtherTabWaiting }) =>
        setPending((last) => {
          // Avoids a render while nothing is pending.
          if (!last.requests.length && !requests.length) return last;
          return { requests, isWaiting: isThisTabWaiting || isOtherTabWaiting };
        }),
      );
    return () => reading.unsubscribe();
  }, [lockKey, kind, isThisTabWaiting]);
  return pending;
};

/**
 * Whether the response to the latest change was lost, also before a restart of the app. False after ten minutes, as lists and
 * balances show the result by then, and once a later change was accepted. `kind`: prefix of the kinds that count, such as
 * `card.move`.
 */
export const useRecentlyUnanswered = (lockKey: string, kind?: string): boolean => {
  const { requests, isWaiting } = usePending(lockKey, kind);
  const times = requests.filter(({ laterAccepted }) => !laterAccepted).map(({ time }) => time);
  // `Math.max` returns -Infinity if there are no such requests, so that `isRecent` is false.
  const end = Math.max(...times) + maxDeliveryTime;
  // `isWaiting` contains this, too, but only after the storage was read again. This value is up to date immediately.
  const isBusy = useBusy(lockKey);
  const [currentTime, setCurrentTime] = useState(now);
  const isRecent = end > currentTime;
  useEffect(() => (isRecent ? callAt(end, () => setCurrentTime(now())) : undefined), [isRecent, end]);
  return !isBusy && !isWaiting && isRecent;
};

/**
 * Whether the same request was sent before and has no response, also before a restart of the app. It may have succeeded, and used
 * the money that is missing now. So let the user submit the form: the change finds the earlier request. `dedupeKey` is undefined
 * while the form is incomplete.
 */
export const useUnanswered = (lockKey: string, dedupeKey: unknown): boolean => {
  const { requests } = usePending(lockKey);
  return requests.length > 0 && dedupeKey !== undefined && isIncluded(requests, dedupeKey);
};

/**
 * Whether the same request is unanswered, or any change with this lock key runs. In both cases the balance may be reduced already,
 * so forms must not reject the amount.
 */
export const useBusyOrUnanswered = (lockKey: string, dedupeKey: unknown): boolean => {
  const isPending = useUnanswered(lockKey, dedupeKey);
  return useBusy(lockKey) || isPending;
};
