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

interface Marks {
  sent: ReadonlyMap<string, number>;
  /** Read while the thing was being changed: the answer may have come since. */
  isEarly: boolean;
}

const none: Marks = { sent: new Map(), isEarly: false };

const marksOf = async (lockKey: string) => pendingFingerprints(await ownPendingRequestsKey(lockKey));

/** The same, and whether another tab waits for the answer just now. */
const marksInTabs = async (lockKey: string, kind: string) => {
  const key = await ownPendingRequestsKey(lockKey);
  const isElsewhere = (await pendingFingerprints(key, kind)).size > 0 && (await isTabLocked(key));
  // The other tab may have got it while we looked.
  return { sent: await pendingFingerprints(key, kind), isElsewhere };
};
/** Milliseconds after which it is looked at again: a tab that gets no answer writes nothing. */
const nextLook = 1000;

/** The same as `useUnanswered`, once. */
export const isUnanswered = async (lockKey: string, wish: unknown): Promise<boolean> =>
  (await marksOf(lockKey)).has(fingerprintOf(wish));

const useMarks = (lockKey: string, kind = ''): Marks => {
  const [marks, setMarks] = useState(none);
  const isEarly = useBusy(lockKey);
  useEffect(() => {
    const reading = merge(pendingRequestsChange$, userChange$, pendingChangeStore.changedElsewhere$)
      .pipe(
        startWith(undefined),
        switchMap(() =>
          defer(() => marksInTabs(lockKey, kind)).pipe(
            repeat({ delay: nextLook }),
            takeWhile(({ isElsewhere }) => isElsewhere && !isEarly, true),
            catchError(() => of({ sent: none.sent, isElsewhere: false })),
          ),
        ),
      )
      .subscribe(({ sent, isElsewhere }) =>
        setMarks((last) => (last.sent.size || sent.size ? { sent, isEarly: isEarly || isElsewhere } : last)),
      );
    return () => reading.unsubscribe();
  }, [lockKey, kind, isEarly]);
  return marks;
};

/**
 * Whether some change of a thing was sent a short while ago and has no answer, also before the app was started again. Later, lists
 * and balances tell by themselves what became of it. `kind`: how the names of those changes begin that count, such as `card.move`.
 */
export const useRecentlyUnanswered = (lockKey: string, kind?: string): boolean => {
  const { sent, isEarly } = useMarks(lockKey, kind);
  const end = Math.max(...sent.values()) + maxDeliveryTime;
  const isBusy = useBusy(lockKey);
  const [time, setTime] = useState(now);
  const isLately = end > time;
  useEffect(() => (isLately ? callAt(end, () => setTime(now())) : undefined), [isLately, end]);
  return !isBusy && !isEarly && isLately;
};

/**
 * Whether the same was sent before and had no answer, also before the app was started again. It may have gone through, and taken the
 * money that seems to be missing now: forms then let the user press, and the change finds out.
 *
 * `wish`: what the change is known by, that is what its `dedupeBy` makes of its choice. Nothing while the form isn't
 * complete.
 */
export const useUnanswered = (lockKey: string, wish: unknown): boolean => {
  const { sent } = useMarks(lockKey);
  return sent.size > 0 && wish !== undefined && sent.has(fingerprintOf(wish));
};

/** The same, or being sent just now. Either way the money may have left the balance already, so the form finds no fault with the amount. */
export const useMayBePending = (lockKey: string, wish: unknown): boolean => {
  const isLost = useUnanswered(lockKey, wish);
  return useBusy(lockKey) || isLost;
};
