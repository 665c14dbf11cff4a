import {
  catchError,
  defer,
  map,
  type Observable,
  type ObservableInput,
  of,
  retry,
  throwError,
  timer,
} from 'rxjs';
import { isLostRequest, isOverdue } from '@/account/protocol/retryableFailures';
import { isTimeOutError } from './accountFailure';

/** Whether the server shows that a change has gone through. */
export type Look = () => ObservableInput<boolean>;

/** The server may have acted, and nobody can tell. */
export const outcomeUnknown = { code: -99901, message: 'The outcome is unknown', isUnknown: true };

/** A bad line can lose the answer to the look as well. */
const looksAgain = retry<boolean>({ count: 2, delay: (_, count) => timer(count * 2000) });

/**
 * What has come of a failed change of the account. When its answer was lost, the server is asked whether it has gone
 * through: gives `true` where it has, and else fails with what is true of it.
 */
export const settleLost = (failure: unknown, look?: Look): Observable<true> => {
  const isLost = isLostRequest(failure);
  // A conversation can also be over because its last answer has arrived.
  if (!isLost && !isTimeOutError(failure)) return throwError(() => failure);
  if (!look) return throwError(() => (isLost ? outcomeUnknown : failure));
  return defer(look).pipe(
    looksAgain,
    catchError(() => of(undefined)),
    map((hasHappened) => {
      if (hasHappened) return true;
      // A server that took too long can still be at it.
      throw hasHappened === undefined || isOverdue(failure) ? outcomeUnknown : failure;
    }),
  );
};
