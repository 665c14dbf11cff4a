import { from, type Observable, of, switchMap } from 'rxjs';
import type { NoteDialogTexts } from './FollowerNoteDialog';
import { presentInDialog } from './presenters';
import { showQuestion } from './showQuestion';

/**
 * Lets experts add a note for their followers before an order. Emits the note, or undefined if they skip it. For other users,
 * emits undefined immediately. Completes without a value if the expert closes the dialog: the order must not be sent then.
 */
export const AlertIfUserNeedSubmitText = (
  isExpert: boolean,
  words?: NoteDialogTexts,
): Observable<string | undefined> => {
  if (!isExpert) return of(undefined);
  return from(import('./FollowerNoteDialog')).pipe(
    switchMap(({ FollowerNoteDialog }) =>
      showQuestion<string | undefined>(presentInDialog, (handlers) => (
        <FollowerNoteDialog words={words} {...handlers} />
      )),
    ),
  );
};
