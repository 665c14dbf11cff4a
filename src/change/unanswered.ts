import { useEffect, useState } from 'react';
import { catchError, defer, firstValueFrom, merge, of, startWith, switchMap } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { userChange$ } from '@/network/user/userChange';
import { keptMarks, markOf, triesChange$, triesKey } from './changeIds';

const none: ReadonlySet<string> = new Set();

const marksOf = async (thing: string) =>
  keptMarks(triesKey(thing, await firstValueFrom(getTradeDependencyInstance().getUserId())));

/**
 * Whether nobody knows what became of the same wish, also of one from before the app was started again. What that took can be all
 * that the same seems to lack now: the change judges that, once it has looked for the earlier one.
 *
 * `wish`: what the change is known by, that is what its `sameBy` makes of its choice. Another amount, or another coin, is told
 * what it lacks.
 */
export const useUnanswered = (thing: string, wish: unknown): boolean => {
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
  return marks.size > 0 && marks.has(markOf(wish));
};
