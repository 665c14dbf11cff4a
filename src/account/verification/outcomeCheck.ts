import { catchError, defer, map, type Observable, of } from 'rxjs';
import { type OutcomeLookup, resolveLostResponse } from '@/account/errors/lostResponse';
import type { FailureResponse, SessionStep } from '@/account/protocol/SessionStep';

/** Ends the request of a change that has succeeded, although its response was lost. */
const alreadySucceeded = new Error('The server has acted without an answer');

interface ChangeOptions {
  /** Asks the server whether the change has succeeded. Without it, the outcome of a lost response is reported as unknown. */
  lookUpOutcome?: OutcomeLookup;
  /** Called after an error. False if the server can't have changed anything yet. */
  canHaveSucceeded: () => boolean;
}

/**
 * Finds out whether a change of the account has succeeded if a response was lost. There are two cases:
 *
 * - The whole request fails. `runChange` then looks up the outcome.
 * - The response to the user's last answer, such as a code, was lost. The account client then asks for that answer again, with the
 *   reason in `verify_failed`. Before the user sees that, `checkRepeatedStep` looks up the outcome. After a success, it fails with
 *   `alreadySucceeded`. This error ends the client's request, so it arrives in `runChange`, which reports the success.
 */
export const createOutcomeCheck = () => {
  /** Of the current change. */
  let currentLookup: OutcomeLookup | undefined;
  return {
    /** Runs a change, and emits its result, or `true` if only its success is known. */
    runChange: (
      change: Observable<unknown>,
      { lookUpOutcome, canHaveSucceeded }: ChangeOptions,
    ): Observable<unknown> =>
      defer(() => {
        currentLookup = lookUpOutcome;
        return change;
      }).pipe(
        catchError((error: unknown) => {
          if (error === alreadySucceeded) return of(true);
          if (!canHaveSucceeded()) throw error;
          return resolveLostResponse(error, lookUpOutcome);
        }),
      ),

    /** Emits the step that the user has to answer. Fails with `alreadySucceeded` if there is nothing left to answer. */
    checkRepeatedStep: (step: SessionStep): Observable<SessionStep> => {
      if (!step.verify_failed || !currentLookup) return of(step);
      // Emits `true` after a success. Fails otherwise, and at once if the answer was rejected, such as a wrong code.
      return resolveLostResponse(step.verify_failed, currentLookup).pipe(
        catchError((rejection: FailureResponse) => of({ ...step, verify_failed: rejection })),
        map((successOrStep) => {
          if (successOrStep === true) throw alreadySucceeded;
          return successOrStep;
        }),
      );
    },
  };
};
