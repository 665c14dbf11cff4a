import { from, type Observable, of, switchMap } from 'rxjs';
import { ask } from './ask';
import type { NoteWords } from './NoteAlert';
import { inDialog } from './places';

/**
 * Experts, whose followers read along, may say why they open or close an order. Everybody else goes on at once. Who goes
 * away gives no answer: the order waits.
 */
export const AlertIfUserNeedSubmitText = (
  isExpert: boolean,
  words?: NoteWords,
): Observable<string | undefined> =>
  isExpert
    ? from(import('./NoteAlert')).pipe(
        switchMap(({ NoteAlert }) =>
          ask<string | undefined>(inDialog, (asked) => <NoteAlert words={words} {...asked} />),
        ),
      )
    : of(undefined);
