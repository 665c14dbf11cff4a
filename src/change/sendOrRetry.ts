import { from } from 'rxjs';
import { askToRepeatSucceeded, askToRepeatUnknown, type Questions } from './questions';
import { decideRetry } from './recovery/decideRetry';
import { createSentRequest, ignoreEarlierRecords } from './recovery/findCreatedRecord';
import { type EarlierRequest, findEarlierRequest } from './recovery/findEarlierRequest';
import { firstSearchOf } from './recovery/firstSearches';
import { keepOnlyFollowUp } from './recovery/pendingRequests';
import { assignFollowUp } from './recovery/runFollowUp';
import {
  type Finding,
  searchOnce,
  searchUntilFound,
  type SuccessFinding,
  UnknownOutcomeError,
} from './recovery/search';
import { removeRequest, updateRequest } from './recovery/storedRequests';
import { type Accepted, type RequestToSend, sendWithRecovery } from './sendWithRecovery';

/** Removes the earlier request before a new one is sent, as a check may still stop that one. */
const removeEarlier = async (
  { sent, canArrive }: EarlierRequest,
  finding: Finding<unknown>['status'],
  { lockKey, key }: Pick<RequestToSend<unknown>, 'lockKey' | 'key'>,
): Promise<void> => {
  const isInRecords = finding !== 'missing' && finding !== 'unreadable';
  // If the response of the new request is lost, too, the search for its record must not find that of the earlier one.
  if (isInRecords) ignoreEarlierRecords(lockKey);
  // A request that can still arrive stays pending.
  else if (canArrive) return;
  // The follow-up is the step after the request, such as setting a stop-loss. Without an effect of the request, it isn't needed.
  const hasNoEffect = finding === 'missing' || finding === 'cancelled';
  await (hasNoEffect ? removeRequest(key, sent.id) : keepOnlyFollowUp(key, sent.id));
};

/** Called when the user repeats a request whose response was lost. */
const retryRequest = async <Reply>(
  earlier: EarlierRequest,
  toSend: RequestToSend<Reply>,
  questions: Questions,
): Promise<Accepted<Reply>> => {
  const { lockKey, key, createsRecord, proof, followUp } = toSend;
  const { sent, time } = earlier;
  // A follow-up is what the app does after the request was accepted, such as investing the payout of a closed position. The stored
  // one is replaced by that of the repetition, as the user has confirmed this one last. But if the app has found out meanwhile that
  // the request was accepted, the stored one may be done already, and stays.
  const latestFollowUp = followUp && assignFollowUp(followUp, key, sent.id);
  await updateRequest(key, sent.id, ({ waitsFor }) =>
    waitsFor === 'response' ? { followUp: latestFollowUp } : {},
  );

  /** Sends a request that is independent of the earlier one. */
  const sendNew = () => sendWithRecovery(createSentRequest(lockKey), toSend, questions);
  if (earlier.isFromOldVersion) {
    await questions.ask(askToRepeatUnknown());
    await keepOnlyFollowUp(key, sent.id);
    return sendNew();
  }

  const search = firstSearchOf(sent.id, toSend.search);
  const findResult = () => searchOnce(() => search(sent));
  /** Shows a toast while a slow search runs: `showSlowRequestToast` returns the function that hides it. */
  const withSlowToast = <Result>(searching: Promise<Result>) =>
    searching.finally(questions.showSlowRequestToast());
  const finding = await withSlowToast(findResult());

  const isOnlySearching = questions.isOnlySearching();
  const decision = decideRetry(finding.status, earlier, { createsRecord, proof, isOnlySearching });
  // If the server rejects a repetition, the earlier attempt may have succeeded meanwhile, so its result is searched again.
  const earlierAttempt = { time, findResult };
  // `RetryDecision` explains the cases.
  switch (decision) {
    case 'useEarlierResult':
      return { id: sent.id, reply: (finding as SuccessFinding<Reply>).reply, isEarlier: true };

    case 'reportUnknown':
      throw new UnknownOutcomeError();

    case 'repeatWithNewId':
      return sendWithRecovery(createSentRequest(lockKey), toSend, questions, earlierAttempt);

    case 'repeatWithSameId': {
      const accepted = await sendWithRecovery(sent, toSend, questions, earlierAttempt);
      // If the server had processed the first attempt, it has only repeated its response. Meanwhile, another device can have undone
      // the change: deleted a new comment, or withdrawn added margin. So the records have to show its effect.
      const canBeUndone = proof === 'deletableRecord' || proof === 'failureOnly';
      if (createsRecord || !canBeUndone) return accepted;
      const findEffect = async () => {
        const { status } = await findResult();
        return status === 'missing' ? undefined : status;
      };
      const effect = await withSlowToast(searchUntilFound(() => from(findEffect())));
      questions.stopIfSignedOut();
      if (effect) return accepted;
      // The next attempt needs a new id.
      await removeRequest(key, sent.id);
      throw new UnknownOutcomeError();
    }

    case 'askToRepeatSucceeded':
      await questions.ask(askToRepeatSucceeded());
      break;
    case 'askToRepeatUnknown':
      await questions.ask(askToRepeatUnknown());
      break;
    case 'startOver':
  }
  await removeEarlier(earlier, finding.status, toSend);
  return sendNew();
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
