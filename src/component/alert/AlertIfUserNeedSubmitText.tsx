import { from, type Observable, of, switchMap } from 'rxjs';
import { ask } from './ask';
import type { NoteWords } from './NoteAlert';
import { inDialog } from './places';

/**
 * Lets experts add a note for their followers before an order. Emits undefined immediately for other users. Completes without a
 * value if the expert closes the dialog: the order must not be sent then.
 */
export const AlertIfUserNeedSubmitText = (
  isExpert: boolean,
  words?: NoteWords,
): Observable<string | undefined> =>
  isExpert
    ? from(import('./NoteAlert')).pipe(
        switchMap(({ NoteAlert }) =>
          ask<string | undefined>(inDialog, (handlers) => <NoteAlert words={words} {...handlers} />),
        ),
      )
    : of(undefined);
