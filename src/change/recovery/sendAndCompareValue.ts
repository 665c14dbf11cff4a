import { defer, firstValueFrom, map, type Observable, switchMap } from 'rxjs';
import type { ChangeTools } from '@/change/change';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import type { FollowUp } from './followUps';
import { removeValueBefore, saveValueBefore, valueBeforeRequest } from './valueBeforeRequest';

/** Milliseconds to wait for the current value. */
const waitLimit = 3000;

interface Options<State> {
  lockKey: string;
  read: () => Observable<State>;
  /** Returns the value that the request changes. */
  figureOf: (state: State) => SafeDecimal;
  /** The displayed value. Used if the current one can't be loaded before the request. */
  shown: SafeDecimal;
  request: (requestId: string) => Observable<unknown>;
  followUp?: FollowUp;
}

/**
 * Sends a request that creates no record, such as an addition to a balance. After a lost response, an unchanged value proves that
 * it has not arrived. A changed one proves nothing, as another device may have changed it.
 */
export const sendAndCompareValue = async <State>(
  { send }: Pick<ChangeTools, 'send'>,
  { lockKey, read, figureOf, shown, request, followUp }: Options<State>,
): Promise<unknown> => {
  const before = await withTimeout(firstValueFrom(read()).then(figureOf), waitLimit).catch(() => shown);
  let sentId = '';
  const reply = await send<unknown>(
    (requestId) =>
      defer(async () => {
        sentId = requestId;
        // A retry compares with the value before the first attempt.
        if (valueBeforeRequest(lockKey, requestId) === undefined)
          await saveValueBefore(lockKey, requestId, before.toFixed());
      }).pipe(switchMap(() => request(requestId))),
    ({ id, hasLaterChange }) => {
      sentId = id;
      // After a later change of the same value, even an unchanged one proves nothing: it may have been changed back.
      if (hasLaterChange) throw new Error('Something else can have changed the figure, or changed it back');
      return read().pipe(
        map((state) => {
          const isUnchanged = figureOf(state).equals(valueBeforeRequest(lockKey, id) ?? before);
          // `undefined`: the request hasn't arrived. With a changed value, the user is told that the outcome is unknown:
          // `changeKinds` defines that for these changes.
          return isUnchanged ? undefined : state;
        }),
      );
    },
    { followUp },
  );
  await removeValueBefore(lockKey, sentId);
  return reply;
};
