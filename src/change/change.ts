import { EmptyError } from 'rxjs';
import { loadRefusalTexts } from '@/base/error/refusalWords';
import { currentPage } from '@/base/route/currentPage';
import { getPressedButton, restLastPress } from '@/component/button/guardedPress';
import { getSessionNumber } from '@/network/user/userChange';
import { isBusy, notifyChanged, setBusy } from './busy';
import { createQuestions, Left, Stopped } from './questions';
import { fingerprintOf, isRequestPending, ownPendingRequestsKey } from './recovery/pendingRequests';
import type { What } from './recovery/provenBy';
import { Unknown } from './recovery/search';
import { type ChangeOutcome, reportOutcome } from './reportOutcome';
import { createSend, type Progress } from './requests';
import type { Tools } from './tools';

export { CancelledSince, type Found, isUnknown } from './recovery/search';
export { VerifiedRequest, type Tools } from './tools';

/**
 * The words by which changes are told apart, also after a lost answer:
 *
 * - The **thing** is what takes one change at a time: `futures/position/12`. Whoever presses once more meanwhile sends nothing.
 * - The **key** is the thing of one user. Under it is kept what has no answer yet.
 * - The **wish** is what the user wants of it: the kind of the change (`what`), and a mark of all that was chosen. The same wish again
 *   is known as a second try, even days later.
 * - The **place** is one request of a wish, as some take several: the order that closes a position, and the one that opens the next.
 */
interface Change<Choice, Reply> {
  lockKey: string;
  /** `futures.close`: `provenBy` says what is left of it after a lost answer. */
  what: What;
  /** All that the user chose, as plain data: every step gets the same frozen copy. */
  choice: Choice;
  /**
   * By what the next tap after a lost answer is known as the same change. For choices with figures that move by themselves:
   * prices do, and what the user can spend is less once a lost order has gone through.
   */
  dedupeBy?: (choice: Choice) => unknown;
  steps: (choice: Choice, tools: Tools) => Promise<Reply>;
  /** A message for the user, unless the caller has its own way to tell. */
  tell?: (end: ChangeOutcome<Reply>) => void;
}

const freeze = <Value>(value: Value): Value => {
  if (typeof value === 'object' && value !== null) {
    for (const part of Object.values(value)) freeze(part);
    Object.freeze(value);
  }
  return value;
};

/**
 * The one road for whatever creates, changes or moves something: frozen at the tap, sent once, and ended as accepted,
 * refused or unknown. A second tap meanwhile does nothing. What becomes of a lost answer stands in `requests`.
 *
 *     change({
 *       lockKey: 'withdrawal',
 *       what: 'wallet.withdraw',
 *       choice: form,
 *       steps: async (choice, { ask, send }) => {
 *         await ask(showWithdrawSheet(choice));
 *         return send((once) => Network.post({ url, data: choice, once }), findWithdrawal);
 *       },
 *     });
 */
export const change = async <Choice, Reply>({
  lockKey,
  what,
  choice,
  dedupeBy = (same) => same,
  steps,
  tell = reportOutcome(),
}: Change<Choice, Reply>): Promise<ChangeOutcome<Reply>> => {
  if (isBusy(lockKey)) return { end: 'stopped', done: 0 };
  const tellButton = getPressedButton();
  tellButton?.('begun');
  setBusy(lockKey, true);
  const progress: Progress = { pressed: Date.now(), done: 0, sent: 0 };
  const page = currentPage();
  const turn = getSessionNumber();
  const isGone = () => turn !== getSessionNumber();
  const run = async (): Promise<ChangeOutcome<Reply>> => {
    try {
      const frozen: Choice = freeze(structuredClone(choice));
      const wish = { what, chosen: fingerprintOf(dedupeBy(frozen)) };
      const isUnanswered = async () => isRequestPending(await ownPendingRequestsKey(lockKey), wish);
      const questions = createQuestions({ page, isGone, isUnanswered });
      const { ask, check, isRefused, checkAgain } = questions;
      const send = createSend(lockKey, wish, questions, progress);
      const reply = await steps(frozen, { ask, check, isRefused, checkAgain, send });
      const isEarlier = progress.done > 0 && progress.sent === 0;
      return { end: 'accepted', reply, ...(isEarlier && { isEarlier }) };
    } catch (error) {
      const { done } = progress;
      if (error instanceof Left) return { end: 'stopped', done, isLeft: true };
      // Whoever leaves a request's proof has changed their mind, which is no refusal: it ends without an answer.
      if (error instanceof Stopped || error instanceof EmptyError) return { end: 'stopped', done };
      if (error instanceof Unknown) return { end: 'unknown', done };
      // A check of our own can refuse before any server has.
      await loadRefusalTexts();
      return { end: 'refused', error, done };
    }
  };
  const end = await run();
  await progress.releaseTabLock?.();
  setBusy(lockKey, false);
  if (isGone()) return { end: 'stopped', done: progress.done };
  if (end.end !== 'stopped' || end.done) {
    restLastPress();
    if (end.end === 'accepted' && !end.isEarlier) tellButton?.('sent');
    notifyChanged(lockKey);
  }
  tell(end);
  return end;
};
