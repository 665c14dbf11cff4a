import { useEffect, useState } from 'react';
import { catchError, defer, merge, of, repeat, startWith, switchMap, takeWhile } from 'rxjs';
import { useBusy } from '@/change/busy';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import { isHeld } from '@/platform/connection/tabs';
import { keptChanges } from './keptChanges';
import { triesChange$ } from './storedTries';
import { keptMarks, longestWay, markOf, ownTriesKey } from './tries';

interface Marks {
  sent: ReadonlyMap<string, number>;
  /** Read while the thing was being changed: the answer may have come since. */
  isEarly: boolean;
}

const none: Marks = { sent: new Map(), isEarly: false };

const marksOf = async (thing: string) => keptMarks(await ownTriesKey(thing));

/** The same, and whether another tab waits for the answer just now. */
const marksInTabs = async (thing: string, kind: string) => {
  const key = await ownTriesKey(thing);
  const isElsewhere = (await keptMarks(key, kind)).size > 0 && (await isHeld(key));
  // The other tab may have got it while we looked.
  return { sent: await keptMarks(key, kind), isElsewhere };
};
/** Milliseconds after which it is looked at again: a tab that gets no answer writes nothing. */
const nextLook = 1000;

/** The same as `useUnanswered`, once. */
export const isUnanswered = async (thing: string, wish: unknown): Promise<boolean> =>
  (await marksOf(thing)).has(markOf(wish));

const useMarks = (thing: string, kind = ''): Marks => {
  const [marks, setMarks] = useState(none);
  const isEarly = useBusy(thing);
  useEffect(() => {
    const reading = merge(triesChange$, userChange$, keptChanges.changedElsewhere$)
      .pipe(
        startWith(undefined),
        switchMap(() =>
          defer(() => marksInTabs(thing, kind)).pipe(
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
  }, [thing, kind, isEarly]);
  return marks;
};

/**
 * Whether some change of a thing was sent a short while ago and has no answer, also before the app was started again. Later, lists
 * and balances tell by themselves what became of it. `kind`: how the names of those changes begin that count, such as `card.move`.
 */
export const useLostLately = (thing: string, kind?: string): boolean => {
  const { sent, isEarly } = useMarks(thing, kind);
  const end = Math.max(...sent.values()) + longestWay;
  const isBusy = useBusy(thing);
  const [time, setTime] = useState(now);
  const isLately = end > time;
  useEffect(() => (isLately ? callAt(end, () => setTime(now())) : undefined), [isLately, end]);
  return !isBusy && !isEarly && isLately;
};

/**
 * Whether the same was sent before and had no answer, also before the app was started again. It may have gone through, and taken the
 * money that seems to be missing now: forms then let the user press, and the change finds out.
 *
 * `wish`: what the change is known by, that is what its `sameBy` makes of its choice. Nothing while the form isn't
 * complete.
 */
export const useUnanswered = (thing: string, wish: unknown): boolean => {
  const { sent } = useMarks(thing);
  return sent.size > 0 && wish !== undefined && sent.has(markOf(wish));
};

/** The same, or being sent just now. Either way the money may have left the balance already, so the form finds no fault with the amount. */
export const useMayBeSent = (thing: string, wish: unknown): boolean => {
  const isLost = useUnanswered(thing, wish);
  return useBusy(thing) || isLost;
};
