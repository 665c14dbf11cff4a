import { from } from 'rxjs';
import { askIfSucceeded, askIfUnknown, type Questions } from './questions';
import { decideRetry } from './recovery/decideRetry';
import { createSentRequest, recordAcceptance } from './recovery/findCreatedRecord';
import { type EarlierRequest, findEarlierRequest } from './recovery/findEarlierRequest';
import { firstSearchOf } from './recovery/firstSearches';
import { supersedeRequest } from './recovery/pendingRequests';
import { assignFollowUp } from './recovery/runFollowUp';
import { CancelledSince, searchOnce, searchUntilFound, UnknownOutcomeError } from './recovery/search';
import { removeRequest, updateRequest } from './recovery/storedRequests';
import { type Accepted, type RequestToSend, sendWithRecovery } from './sendWithRecovery';

/** Called when the user repeats a request whose response was lost. */
const retryRequest = async <Reply>(
  earlier: EarlierRequest,
  toSend: RequestToSend<Reply>,
  questions: Questions,
): Promise<Accepted<Reply>> => {
  const { lockKey, key, createsRecord, isProvable, isReversible, isState, followUp } = toSend;
  const { sent, time, isOld, isUnclear } = earlier;
  // A follow-up is what the app does after the request was accepted, such as investing the payout of a closed position. The stored
  // one is replaced by that of the repetition, as the user has confirmed this one last. But if the app has found out meanwhile that
  // the request was accepted (`reply` is set), the stored one may be done already, and stays.
  const latestFollowUp = followUp && assignFollowUp(followUp, key, sent.id);
  await updateRequest(key, sent.id, ({ reply }) => (reply === undefined ? { followUp: latestFollowUp } : {}));

  const search = firstSearchOf(sent.id, toSend.search);
  // For repetitions: if the server rejects one, the earlier attempt may have succeeded meanwhile, so its result is searched again.
  const earlierAttempt = { time, findResult: () => searchOnce(() => search(sent)) };
  /** Returns the error of a failed search instead of throwing it. */
  const findResultOrError = () =>
    earlierAttempt.findResult().catch((unknown: UnknownOutcomeError) => unknown);
  /** Shows a toast while a slow search runs: `showSlowRequestToast` returns the function that hides it. */
  const withSlowToast = <Result>(searching: Promise<Result>) =>
    searching.finally(questions.showSlowRequestToast());

  // What the server's records show about the earlier request: its result, `CancelledSince` if that was cancelled later, `undefined`
  // if there is none, or an `UnknownOutcomeError` if the records can't be read. An unclear request was stored by an older version
  // of the app: only the user knows whether it is the same change, so its result must not be used.
  const found = isUnclear ? new UnknownOutcomeError() : await withSlowToast(findResultOrError());

  /** Sends a request that is independent of the earlier one. */
  const sendNew = async () => {
    const hasResult = found !== undefined && !(found instanceof UnknownOutcomeError);
    // If the response of the new request is lost, too, the search for its record must not find that of the earlier one. So it
    // ignores records from before this moment.
    if (hasResult) recordAcceptance(lockKey);
    // If the earlier request has succeeded, or is too old to still arrive at the server, it is no longer pending. It is removed
    // now, before the new one is sent, as a check may still stop that one.
    if (hasResult || isOld) {
      // `supersedeRequest` keeps the request if its follow-up still has to run. If the request had no effect, nothing has to
      // follow, and `removeRequest` deletes it.
      const hasNoEffect = found === undefined || found instanceof CancelledSince;
      await (hasNoEffect ? removeRequest(key, sent.id) : supersedeRequest(key, sent.id));
    }
    return sendWithRecovery(createSentRequest(lockKey), toSend, questions);
  };

  /**
   * Repeats the request with the same id. If the server has processed the first attempt, it only repeats its response.
   *
   * That isn't enough if another device can undo the change without a trace, such as deleting a new entry. So the records are read
   * again. If they show no effect, the change hasn't succeeded, and the next attempt needs a new id.
   */
  const repeatWithSameId = async () => {
    const accepted = await sendWithRecovery(sent, toSend, questions, earlierAttempt);
    if (createsRecord || !isReversible) return accepted;
    const effect = await withSlowToast(searchUntilFound(() => from(findResultOrError())));
    questions.stopIfSignedOut();
    if (effect !== undefined) return accepted;
    await removeRequest(key, sent.id);
    throw new UnknownOutcomeError();
  };

  const isOnlySearching = questions.isOnlySearching();
  // `RetryDecision` explains the cases.
  switch (decideRetry(earlier, found, { createsRecord, isProvable, isState, isOnlySearching })) {
    case 'sendNew':
      return sendNew();
    case 'repeatWithSameId':
      return repeatWithSameId();
    case 'repeatWithNewId':
      return sendWithRecovery(createSentRequest(lockKey), toSend, questions, earlierAttempt);
    case 'useEarlierResult':
      return { id: sent.id, reply: found as Reply, isEarlier: true };
    case 'askIfSucceeded':
      await questions.ask(askIfSucceeded());
      return sendNew();
    case 'askIfUnknown':
      await questions.ask(askIfUnknown());
      return sendNew();
    case 'unknown':
      throw new UnknownOutcomeError();
  }
};

/**
 * Sends a request, unless an earlier one with the same intent has succeeded. If a response is lost:
 *
 * 1. `sendWithRecovery` searches the server's records for the result, for up to 20 seconds. A match counts as the response.
 *    Changes that records can't prove (see `changeKinds`) skip this.
 * 2. If there is no match, the change ends as "unknown", and the request stays pending, in storage.
 * 3. When the user repeats the change, even days later, this function finds the pending request, searches once more, and follows
 *    `decideRetry`: it takes the earlier result, repeats the request with the same id, or sends a new one.
 */
export const sendOrRetry = async <Reply>(
  toSend: RequestToSend<Reply>,
  questions: Questions,
): Promise<Accepted<Reply>> => {
  const earlier = await findEarlierRequest(toSend.key, toSend.planned);
  return earlier
    ? retryRequest(earlier, toSend, questions)
    : sendWithRecovery(createSentRequest(toSend.lockKey), toSend, questions);
};
