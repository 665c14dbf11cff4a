/*
 * Opens a transaction with the request, and passes `finalAction` on as what follows the user's
 * steps.
 */
import { type Observable, switchMap } from 'rxjs';
import { TransactionSession } from './TransactionSession';
import type { VerifyTransaction } from './VerifyTransaction';

/** Confirms a change of what protects the user from forged mail. */
export abstract class BaseAntiPushingSession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    request: Record<string, unknown>,
    finalAction: (reply: VerifyTransaction) => Observable<Result>,
  ) {
    // The same `reply` serves the steps and the final action, so a subclass sends its change with
    // the id of the confirmed transaction.
    this.run(
      this.openTransaction(request).pipe(
        switchMap((reply) => this.passSteps(reply, () => finalAction(reply))),
      ),
    );
  }
}
