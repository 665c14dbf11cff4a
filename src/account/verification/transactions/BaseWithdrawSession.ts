import { type Observable, switchMap } from 'rxjs';
import { TransactionSession } from './TransactionSession';
import type { VerifyTransaction } from './VerifyTransaction';

/** Confirms an action that moves money. The server sees what the action is about before it says what to ask. */
export abstract class BaseWithdrawSession<Result = unknown> extends TransactionSession<Result> {
  protected startSession(
    bizParams: unknown,
    deviceInfo: unknown,
    finalAction: (reply: VerifyTransaction) => Observable<Result>,
    isFaceFirst = false,
  ) {
    const act = (reply: VerifyTransaction) => {
      this.isPastRecall = true;
      return finalAction(reply);
    };
    this.run(
      this.openTransaction(bizParams, deviceInfo).pipe(
        switchMap((reply) => this.passSteps(reply, () => act(reply), isFaceFirst)),
      ),
    );
  }
}
