import { from, type Observable, of, switchMap } from 'rxjs';
import { ask } from './ask';
import type { NoteTexts } from './FollowerNoteDialog';
import { inDialog } from './presenters';

/**
 * Lets experts add a note for their followers before an order. Emits undefined immediately for other users. Completes without a
 * value if the expert closes the dialog: the order must not be sent then.
 */
export const AlertIfUserNeedSubmitText = (
  isExpert: boolean,
  words?: NoteTexts,
): Observable<string | undefined> =>
  isExpert
    ? from(import('./FollowerNoteDialog')).pipe(
        switchMap(({ FollowerNoteDialog: NoteAlert }) =>
          ask<string | undefined>(inDialog, (handlers) => <NoteAlert words={words} {...handlers} />),
        ),
      )
    : of(undefined);
