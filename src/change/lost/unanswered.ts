import { useEffect, useState } from 'react';
import { catchError, defer, merge, of, startWith, switchMap } from 'rxjs';
import { useBusy } from '@/change/busy';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import { triesChange$ } from './storedTries';
import { keptMarks, longestWay, markOf, ownTriesKey } from './tries';

const none: ReadonlyMap<string, number> = new Map();

const marksOf = async (thing: string) => keptMarks(await ownTriesKey(thing));

/** The same as `useUnanswered`, once. */
export const isUnanswered = async (thing: string, wish: unknown): Promise<boolean> =>
  (await marksOf(thing)).has(markOf(wish));

const useMarks = (thing: string): ReadonlyMap<string, number> => {
  const [marks, setMarks] = useState(none);
  useEffect(() => {
    const reading = merge(triesChange$, userChange$)
      .pipe(
        startWith(undefined),
        switchMap(() => defer(() => marksOf(thing)).pipe(catchError(() => of(none)))),
      )
      .subscribe((next) => setMarks((last) => (last.size || next.size ? next : last)));
    return () => reading.unsubscribe();
  }, [thing]);
  return marks;
};

/**
 * Whether some change of a thing was sent a short while ago and has no answer, also before the app was started again. Later, lists
 * and balances tell by themselves what became of it.
 */
export const useLostLately = (thing: string): boolean => {
  const end = Math.max(...useMarks(thing).values()) + longestWay;
  const isBusy = useBusy(thing);
  const [time, setTime] = useState(now);
  const isLately = end > time;
  useEffect(() => (isLately ? callAt(end, () => setTime(now())) : undefined), [isLately, end]);
  return !isBusy && isLately;
};

/**
 * Whether the same was sent before and had no answer, also before the app was started again. It may have gone through, and taken the
 * money that seems to be missing now: forms then let the user press, and the change finds out.
 *
 * `wish`: what the change is known by, that is what its `sameBy` makes of its choice. Nothing while the form isn't
 * complete.
 */
export const useUnanswered = (thing: string, wish: unknown): boolean => {
  const marks = useMarks(thing);
  return marks.size > 0 && wish !== undefined && marks.has(markOf(wish));
};

/** The same, or being sent just now. Either way the money may have left the balance already, so the form finds no fault with the amount. */
export const useMayBeSent = (thing: string, wish: unknown): boolean => {
  const isLost = useUnanswered(thing, wish);
  return useBusy(thing) || isLost;
};
