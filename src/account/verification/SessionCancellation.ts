import { Subject } from 'rxjs';

export const cancelledError = new Error('The user has given up the verification');

/**
 * Ends a session when the user leaves. While the server may be carrying out an irreversible action, the session continues instead,
 * to report the outcome. If the server then asks for another step, it has done nothing yet, and the session is cancelled.
 */
export class SessionCancellation {
  isCancelled = false;
  /** Each answer may complete an action that can't be undone. */
  isIrreversible = false;
  /** The server may be carrying out an irreversible action. */
  isActionRunning = false;
  private hasUserLeft = false;
  /** Fails when the session is cancelled. Completes when it has ended in another way. */
  readonly cancelled$ = new Subject<never>();

  cancel() {
    this.hasUserLeft = true;
    if (this.isActionRunning) return;
    this.isCancelled = true;
    this.cancelled$.error(cancelledError);
  }

  /** Call this when the server asks for a step. */
  onStep() {
    this.isActionRunning = false;
    if (this.hasUserLeft) this.cancel();
  }

  /** Call this before an answer is sent to the server. */
  onAnswer() {
    this.isActionRunning = this.isIrreversible;
  }
}
