import { EmptyError, type Observable, tap } from 'rxjs';
import { loadRejectionTexts } from '@/base/error/rejectionTexts';
import { currentPage } from '@/base/route/currentPage';
import { blockLastPress } from '@/component/button/guardedPress';
import { getPressedButton } from '@/component/button/pressedButton';
import { Log } from '@/network/log/Log';
import { getSessionNumber } from '@/network/user/userChange';
import { explainIgnoredPress, isBusy, notifyChanged, reopenForms, setBusy } from './busy';
import { createChangeLock } from './changeLock';
import { OutdatedError } from './checks';
import { createRequestSender, type Progress } from './createRequestSender';
import type { Precondition } from './precondition';
import { ChangeCancelledError, createQuestions, PageLeftError } from './questions';
import type { ChangeVariant } from './recovery/changeKinds';
import { fingerprintOf, isRequestPending, ownPendingRequestsKey } from './recovery/pendingRequests';
import { UnknownOutcomeError } from './recovery/search';
import { type ChangeOutcome, reportOutcome } from './reportOutcome';
import type { ChangeTools } from './tools';

export { CancelledSince, PossibleResult, type SearchResult, isUnknown } from './recovery/search';
export { VerifiedRequest, type ChangeTools } from './tools';

/**
 * Terms of this folder:
 *
 * - **Lock key**: what is being changed, such as `futures/position/12`. Only one change per key runs at a time.
 * - **Intent**: the kind of the change (`kind`) and a fingerprint of everything the user chose. A tap with the same intent is a
 *   retry, even days later.
 * - **Pending request**: it was sent, but its response hasn't arrived, or was lost. Views call it unanswered.
 * - **Storage key**: lock key and user id. Pending requests are stored under it.
 * - **Planned request**: one request of an intent, as some need several: the order that closes a position, and the one that opens
 *   the next.
 * - **Follow-up**: the step after an accepted request, such as setting the stop-loss of a new order.
 */
interface Change<Choice, Reply> {
  lockKey: string;
  /** Kind of the change, such as `futures.close`. `changeKinds` lists what proves each after a lost response. */
  kind: ChangeVariant;
  /** Everything the user chose, as plain data. All steps get the same frozen copy. */
  choice: Choice;
  /** What the user's confirmation is based on: see `Precondition`. */
  precondition: Precondition;
  /**
   * Picks what identifies a retry; by default the whole choice. Leave out values that change by themselves, such as prices, or a
   * balance that a lost order has already reduced.
   */
  dedupeBy?: (choice: Choice) => unknown;
  steps: (choice: Choice, tools: ChangeTools) => Promise<Reply>;
  /** Shows the outcome to the user. */
  onOutcome?: (outcome: ChangeOutcome<Reply>) => void;
}

const freeze = <Value>(value: Value): Value => {
  if (typeof value === 'object' && value !== null) {
    for (const part of Object.values(value)) freeze(part);
    Object.freeze(value);
  }
  return value;
};

/**
 * Creates, edits or moves something on the server. The choice is frozen at the tap, and each request is sent once. The outcome is
 * accepted, rejected, unknown, or stopped if the user cancels. For lost responses see `sendOrRetry`.
 *
 *     change({
 *       lockKey: 'withdrawal',
 *       kind: 'wallet.withdraw',
 *       choice: form,
 *       precondition: noPrecondition('sends the amount and address that were typed'),
 *       steps: async (choice, { askUser, send }) => {
 *         await askUser(showWithdrawSheet(choice));
 *         return send((once) => Network.post({ url, data: choice, once }), findWithdrawal);
 *       },
 *     });
 */
export const change = async <Choice, Reply>({
  lockKey,
  kind,
  choice,
  precondition,
  dedupeBy = (same) => same,
  steps,
  onOutcome = reportOutcome(),
}: Change<Choice, Reply>): Promise<ChangeOutcome<Reply>> => {
  if (isBusy(lockKey)) {
    explainIgnoredPress(lockKey);
    return { status: 'stopped', done: 0 };
  }
  // The button shows a tick once the server has accepted the change.
  const notifyButton = getPressedButton();
  notifyButton?.('started');
  setBusy(lockKey, true);
  // `done` counts the requests that have succeeded. `sent` leaves out those that an earlier attempt had already sent.
  const progress: Progress = { done: 0, sent: 0 };
  const changeLock = createChangeLock();
  const page = currentPage();
  const session = getSessionNumber();
  /** Another device has changed what the form displays. */
  let isFormOutdated = false;
  const detectOutdatedForm = <Value>(checking: Observable<Value>) =>
    checking.pipe(
      tap({
        error: (error: unknown) => {
          isFormOutdated = error instanceof OutdatedError;
        },
      }),
    );
  const isSignedOut = () => session !== getSessionNumber();
  const run = async (): Promise<ChangeOutcome<Reply>> => {
    try {
      const frozen: Choice = freeze(structuredClone(choice));
      const intent = { kind, fingerprint: fingerprintOf(dedupeBy(frozen)) };
      const hasPendingRequest = async () => isRequestPending(await ownPendingRequestsKey(lockKey), intent);
      // Questions to the user and checks, which can stop the change before a request.
      const questions = createQuestions({ page, isSignedOut, hasPendingRequest });
      const { ask, confirmSending, check, isOnlySearching, checkAgain } = questions;
      const send = createRequestSender(lockKey, intent, questions, progress, changeLock);
      if ('check' in precondition) questions.addPrecondition(() => detectOutdatedForm(precondition.check()));
      const tools = { askUser: ask, confirmSending, check, isOnlySearching, checkAgain, send };
      const reply = await steps(frozen, tools);
      // Requests have succeeded, but this change has sent none: all belong to an earlier one, whose responses were lost.
      const isEarlier = progress.done > 0 && progress.sent === 0;
      return { status: 'accepted', reply, ...(isEarlier && { isEarlier }) };
    } catch (error) {
      const { done } = progress;
      if (error instanceof PageLeftError) return { status: 'stopped', done, isLeft: true };
      // Leaving the verification page completes the observable without a value: the user has cancelled.
      if (error instanceof ChangeCancelledError || error instanceof EmptyError)
        return { status: 'stopped', done };
      if (error instanceof UnknownOutcomeError)
        return { status: 'unknown', done, ...(error.isReportedLater && { isReportedLater: true }) };
      // Client-side checks can fail before any server error has loaded these texts.
      await loadRejectionTexts();
      return { status: 'rejected', error, done };
    }
  };
  const outcome = await run();
  Log.i('change', kind, outcome.status, outcome.status === 'rejected' ? outcome.error : '');
  await changeLock.release();
  setBusy(lockKey, false);
  // The next user must not see the outcome, even if the change was accepted.
  if (isSignedOut()) return { status: 'stopped', done: progress.done };
  // Requests of a stopped change may have succeeded before it was stopped.
  if (outcome.status !== 'stopped' || outcome.done) {
    // Ignores a press that follows immediately, as the page can change now.
    blockLastPress();
    if (outcome.status === 'accepted' && !outcome.isEarlier) notifyButton?.('accepted');
    notifyChanged(lockKey);
  }
  onOutcome(outcome);
  if (isFormOutdated && outcome.status === 'rejected') reopenForms(lockKey);
  return outcome;
};
