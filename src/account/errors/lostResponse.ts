import {
  catchError,
  defer,
  map,
  type Observable,
  type ObservableInput,
  retry,
  throwError,
  timer,
} from 'rxjs';
import { isLostRequest, isRequestTimeout } from '@/account/protocol/retryableFailures';
import { isTimeOutError as isSessionExpired } from './accountFailure';

/** Asks the server whether a change has succeeded. */
export type OutcomeLookup = () => ObservableInput<boolean>;

/** The request may or may not have been processed. */
export const outcomeUnknown = { code: -99901, message: 'The outcome is unknown', isUnknown: true };

/** The lookup itself can also fail on a bad connection. */
const retryTwice = retry<boolean>({ count: 2, delay: (_, count) => timer(count * 2000) });

/**
 * Finds out whether a failed account change has succeeded after all. If its response was lost, `lookUpOutcome` asks the server.
 * Emits `true` after a success, and otherwise fails with the original error or `outcomeUnknown`.
 */
export const resolveLostResponse = (failure: unknown, lookUpOutcome?: OutcomeLookup): Observable<true> => {
  const isLost = isLostRequest(failure);
  // The last request of an expired session may have been processed, too.
  const mayHaveSucceeded = isLost || isSessionExpired(failure);
  if (!mayHaveSucceeded) return throwError(() => failure);
  if (!lookUpOutcome) {
    // Changes without a lookup are safe to repeat. The error of an expired session asks the user to do so.
    return throwError(() => (isLost ? outcomeUnknown : failure));
  }
  return defer(lookUpOutcome).pipe(
    retryTwice,
    catchError(() => throwError(() => outcomeUnknown)),
    map((hasSucceeded) => {
      if (hasSucceeded) return true;
      // After a timeout, the change may still be in progress.
      throw isRequestTimeout(failure) ? outcomeUnknown : failure;
    }),
  );
};
