import { catchError, map, of, throwError } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { isAlreadyDeleted, reportPostOutcome } from './errorTexts';
import { type ModerationMeasures, requestDeletion, type Target } from './targets';

/** Ids of texts deleted since the lists were loaded. */
const deletedTexts = createLiveValue<ReadonlySet<string>>(new Set());
export const useDeletedTexts = deletedTexts.use;

/** Deletes a text. `measures` can also delete all comments of its author, and ban the author from commenting. */
export const deleteText = (target: Target, measures: ModerationMeasures) =>
  change({
    lockKey: `community/${target.kind}/${target.id}`,
    kind: 'community.delete',
    choice: measures,
    precondition: noPrecondition('deletes a text, whatever happened to it'),
    steps: async (choice, { send }) => {
      const remove = () => requestDeletion(target, choice).pipe(map(() => true));
      /** Also succeeds if the text was already deleted. */
      const removeUnlessDeleted = () =>
        remove().pipe(
          catchError((error: unknown) => (isAlreadyDeleted(error) ? of(true) : throwError(() => error))),
        );
      // If the text was already deleted, the server takes no measures against its author. This must not look like a success.
      const hasMeasures = choice.isAllDeleted || choice.isSilenced;
      const firstRequest = hasMeasures ? remove : removeUnlessDeleted;
      // If the response is lost, `send` calls its second argument. Deleting twice does no harm, so this repeats the request.
      await send(firstRequest, removeUnlessDeleted);
      deletedTexts.set(new Set([...deletedTexts.get(), target.id]));
    },
    onOutcome: reportPostOutcome(
      $st(
        measures.isAllDeleted || measures.isSilenced
          ? 'comment_delete_all_toast'
          : 'delete_kol_post_success_toast',
      ),
    ),
  });
