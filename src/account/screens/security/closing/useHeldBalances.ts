import { useState } from 'react';
import { catchError, EMPTY, map, of, startWith } from 'rxjs';
import { useAnswer } from '../../../deviceKeys/useAnswer';
import { type HeldBalance, queryHeldBalances } from './queryHeldBalances';

interface Answer {
  /** Nothing until it is known. */
  held?: HeldBalance[];
  hasFailed?: boolean;
}

/** What is left in the account, read anew whenever the flag turns on: the user may have moved it meanwhile. */
export const useHeldBalances = (isActive: boolean) => {
  const [tries, setTries] = useState(0);
  const answer = useAnswer<Answer>(
    (known) =>
      isActive
        ? queryHeldBalances().pipe(
            map((held) => ({ held })),
            catchError(() => of({ hasFailed: true })),
            startWith({ held: known?.held }),
          )
        : EMPTY,
    isActive,
    tries,
  );
  return { ...answer, askAgain: () => setTries(tries + 1) };
};
