import { useEffect, useState } from 'react';
import { catchError, defer, merge, of, startWith, switchMap } from 'rxjs';
import { callAt } from '@/network/clock/callAt';
import { now } from '@/network/clock/now';
import { userChange$ } from '@/network/user/userChange';
import { useBusy } from './busy';
import { triesChange$ } from './storedTries';
import { keptMarks, longestWay, markOf, ownTriesKey } from './tries';

const none: ReadonlyMap<string, number> = new Map();

const marksOf = async (thing: string) => keptMarks(await ownTriesKey(thing));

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
 * Whether nobody knows what became of the same wish, also of one from before the app was started again. What that took can be all
 * that the same seems to lack now: the change judges that, once it has looked for the earlier one.
 *
 * `wish`: what the change is known by, that is what its `sameBy` makes of its choice. Another amount, or another coin, is told
 * what it lacks. Nothing, as long as the form says nothing whole.
 */
export const useUnanswered = (thing: string, wish: unknown): boolean => {
  const marks = useMarks(thing);
  return marks.size > 0 && wish !== undefined && marks.has(markOf(wish));
};

/** The same, or it is on its way just now. Either way it can have left the balance already: nothing is wrong with the amount. */
export const useMayBeSent = (thing: string, wish: unknown): boolean => {
  const isUnanswered = useUnanswered(thing, wish);
  return useBusy(thing) || isUnanswered;
};
