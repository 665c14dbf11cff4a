import { useEffect, useState } from 'react';
import { catchError, defer, merge, of, repeat, startWith, switchMap, takeWhile } from 'rxjs';
import { useBusy } from '@/change/busy';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import { isTabLocked } from '@/platform/connection/tabs';
import { pendingChangeStore } from './pendingChangeStore';
import {
  fingerprintOf,
  maxDeliveryTime,
  ownPendingRequestsKey,
  pendingFingerprints,
} from './pendingRequests';
import { pendingRequestsChange$ } from './storedRequests';

interface Pending {
  sent: ReadonlyMap<string, number>;
  /** Read during the change: the response may have arrived since. */
  isInProgress: boolean;
}

const none: Pending = { sent: new Map(), isInProgress: false };

const pendingOf = async (lockKey: string) => pendingFingerprints(await ownPendingRequestsKey(lockKey));

/** Pending requests, and whether another tab is still waiting for a response. */
const pendingInTabs = async (lockKey: string, kind: string) => {
  const key = await ownPendingRequestsKey(lockKey);
  const isElsewhere = (await pendingFingerprints(key, kind)).size > 0 && (await isTabLocked(key));
  // Read again, as the other tab may have received the response meanwhile.
  return { sent: await pendingFingerprints(key, kind), isElsewhere };
};
/** Polling interval in milliseconds: a tab whose response is lost doesn't notify others. */
const pollInterval = 1000;

/** `useUnanswered` for code outside of views. */
export const isUnanswered = async (lockKey: string, identity: unknown): Promise<boolean> =>
  (await pendingOf(lockKey)).has(fingerprintOf(identity));

const usePending = (lockKey: string, kind = ''): Pending => {
  const [pending, setPending] = useState(none);
  const isInProgress = useBusy(lockKey);
  useEffect(() => {
    const reading = merge(pendingRequestsChange$, userChange$, pendingChangeStore.changedElsewhere$)
      .pipe(
        startWith(undefined),
        switchMap(() =>
          defer(() => pendingInTabs(lockKey, kind)).pipe(
            repeat({ delay: pollInterval }),
            takeWhile(({ isElsewhere }) => isElsewhere && !isInProgress, true),
            catchError(() => of({ sent: none.sent, isElsewhere: false })),
          ),
        ),
      )
      .subscribe(({ sent, isElsewhere }) =>
        setPending((last) =>
          last.sent.size || sent.size ? { sent, isInProgress: isInProgress || isElsewhere } : last,
        ),
      );
    return () => reading.unsubscribe();
  }, [lockKey, kind, isInProgress]);
  return pending;
};

/**
 * Whether the response to a recent change was lost, also before a restart of the app. Later, lists and balances show the result
 * anyway. `kind`: prefix of the kinds that count, such as `card.move`.
 */
export const useRecentlyUnanswered = (lockKey: string, kind?: string): boolean => {
  const { sent, isInProgress } = usePending(lockKey, kind);
  const end = Math.max(...sent.values()) + maxDeliveryTime;
  const isBusy = useBusy(lockKey);
  const [time, setTime] = useState(now);
  const isLately = end > time;
  useEffect(() => (isLately ? callAt(end, () => setTime(now())) : undefined), [isLately, end]);
  return !isBusy && !isInProgress && isLately;
};

/**
 * Whether the same request was sent before and its response was lost, also before a restart of the app. It may have succeeded,
 * and used the money that is missing now. So let the user submit the form: the change finds the earlier request.
 *
 * `identity`: what `dedupeBy` of the change returns; undefined while the form is incomplete.
 */
export const useUnanswered = (lockKey: string, identity: unknown): boolean => {
  const { sent } = usePending(lockKey);
  return sent.size > 0 && identity !== undefined && sent.has(fingerprintOf(identity));
};

/**
 * Like `useUnanswered`, but also true while the request is being sent. In both cases the balance may be reduced already, so forms
 * must not reject the amount.
 */
export const useMayBePending = (lockKey: string, identity: unknown): boolean => {
  const isLost = useUnanswered(lockKey, identity);
  return useBusy(lockKey) || isLost;
};
