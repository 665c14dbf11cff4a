import { catchError, map, of, throwError } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/component/change/change';
import { isGone, tellEndOf } from './errorTexts';
import { type Measures, requestDeletion, type Target } from './targets';

/** Deletes what somebody has written. */
export const deleteText = (target: Target, measures: Measures) =>
  change({
    thing: `community/${target.kind}/${target.id}`,
    what: 'delete',
    choice: measures,
    steps: (choice, { send }) => {
      const remove = () =>
        requestDeletion(target, choice).pipe(
          map(() => true),
          catchError((error: unknown) => (isGone(error) ? of(true) : throwError(() => error))),
        );
      // Nothing can be deleted twice: a lost answer is asked for by doing it again.
      return send(remove, remove);
    },
    tell: tellEndOf(
      $st(
        measures.isAllDeleted || measures.isSilenced
          ? 'comment_delete_all_toast'
          : 'delete_kol_post_success_toast',
      ),
    ),
  });
