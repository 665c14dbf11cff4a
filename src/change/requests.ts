import { from } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { acquireTabLock } from '@/platform/connection/tabs';
import { markRequestSent } from './busy';
import { NothingSentError } from './NothingSentError';
import { askAnew, askOnceMore, type Questions } from './questions';
import { isKindProvable, isKindReversible, isStateKind } from './recovery/changeKinds';
import { findConflicts, warnOfConflicts } from './recovery/conflicts';
import { decideRetry } from './recovery/decideRetry';
import { claimRecordIds, createSentRequest, recordAcceptance } from './recovery/findCreatedRecord';
import { assignFollowUp, showUnanswered } from './recovery/followUps';
import {
  findEarlierRequest,
  markRequestAccepted,
  ownPendingRequestsKey,
  supersedeRequest,
} from './recovery/pendingRequests';
import { recordCompletion, wasCompletedSince } from './recovery/recentCompletions';
import {
  CancelledSince,
  failIfFound,
  firstSearchOf,
  searchOnce,
  searchUntilFound,
  UnknownOutcomeError,
} from './recovery/search';
import { type ChangeIntent, removeRequest, updateRequest } from './recovery/storedRequests';
import { type Accepted, type RequestToSend, sendWithRecovery } from './sendWithRecovery';
import type { ChangeTools } from './tools';

/** Another browser tab is making a change with the same lock key. */
export class ChangedInOtherTabError extends NothingSentError {
  constructor() {
    super($st('change_elsewhere'));
  }
}

export interface Progress {
  /** Time of the tap, by the clock of this device. */
  pressed: number;
  /** Number of requests that succeeded. */
  done: number;
  /** Number of requests that this change has sent itself, without those of an earlier change whose responses were lost. */
  sent: number;
  /** Set before the first request. `change` calls it at the end. */
  releaseTabLock?: () => Promise<unknown>;
}

/**
 * Sends a request, unless an earlier one with the same intent has succeeded. If a response is lost:
 *
 * 1. `sendWithRecovery` searches the server's records for the result, for up to 20 seconds. A match counts as the response.
 *    Changes that records can't prove (see `changeKinds`) skip this.
 * 2. If there is no match, the change ends as "unknown", and the request stays pending, in storage.
 * 3. When the user repeats the change, even days later, this function finds the pending request, searches once more, and follows
 *    `decideRetry`: it takes the earlier result, repeats the request with the same id, or sends a new one.
 */
const sendUnlessDone = async <Reply>(
  toSend: RequestToSend<Reply>,
  questions: Questions,
): Promise<Accepted<Reply>> => {
  const { lockKey, key, planned, look, createsRecord, isProvable, isReversible, isState, followUp } = toSend;
  const earlier = await findEarlierRequest(key, planned);
  if (!earlier) return sendWithRecovery(createSentRequest(lockKey), toSend, questions);

  const { sent, time, isOld, isUnclear } = earlier;
  // The user has confirmed this step last, or none. If the request was found meanwhile, its own step can be done already.
  const lastStep = followUp && assignFollowUp(followUp, key, sent.id);
  await updateRequest(key, sent.id, ({ reply }) => (reply === undefined ? { followUp: lastStep } : {}));
  const firstLook = firstSearchOf(sent.id, look);
  const lookBack = () => searchOnce(() => firstLook(sent));
  const lookBackOrFail = () => lookBack().catch((unknown: UnknownOutcomeError) => unknown);
  // Undefined if the records show no result, an `UnknownOutcomeError` if they can't be read. An unclear request was stored by an
  // older version of the app: only the user knows whether it is the same change, so its result must not be used.
  const found = isUnclear
    ? new UnknownOutcomeError()
    : // `showSlowRequestToast` returns the function that hides the toast.
      await lookBackOrFail().finally(questions.showSlowRequestToast());

  const sendNew = async () => {
    const isThere = found !== undefined && !(found instanceof UnknownOutcomeError);
    // The record of the earlier request must not be taken for that of the new one.
    if (isThere) recordAcceptance(lockKey);
    // The earlier request has succeeded, or is too old to still arrive. So it is resolved, even if a check stops the new one.
    const hasNoEffect = found === undefined || found instanceof CancelledSince;
    if (isThere || isOld) await (hasNoEffect ? removeRequest : supersedeRequest)(key, sent.id);
    return sendWithRecovery(createSentRequest(lockKey), toSend, questions);
  };

  /**
   * Repeats the request with the same id. If the server has processed the first attempt, it only repeats its response. So if
   * records then show no effect, another device has undone it: the change hasn't succeeded, and the next attempt needs a new id.
   */
  const sendAgain = async () => {
    const accepted = await sendWithRecovery(sent, toSend, questions, { time, lookBack });
    if (createsRecord || !isReversible) return accepted;
    const effect = await searchUntilFound(() => from(lookBackOrFail())).finally(
      questions.showSlowRequestToast(),
    );
    questions.stopIfSignedOut();
    if (effect !== undefined) return accepted;
    await removeRequest(key, sent.id);
    throw new UnknownOutcomeError();
  };

  // A check has failed, possibly because the earlier request has used the balance.
  const isRejected = questions.isRejected();
  // `RetryDecision` explains the cases.
  switch (decideRetry(earlier, found, { createsRecord, isProvable, isState, isRejected })) {
    case 'new':
      return sendNew();
    case 'sameAgain':
      return sendAgain();
    case 'anotherId':
      return sendWithRecovery(createSentRequest(lockKey), toSend, questions, { time, lookBack });
    case 'wasEarlier':
      return { id: sent.id, reply: found as Reply, isEarlier: true };
    case 'askOnceMore':
      // The change succeeded earlier, and others followed.
      await questions.ask(askOnceMore());
      return sendNew();
    case 'askAnew':
      // The result of the earlier request is unknown.
      await questions.ask(askAnew());
      return sendNew();
    case 'unknown':
      throw new UnknownOutcomeError();
  }
};

/** Creates the function `send` of a change: see `ChangeTools`. */
export const createRequestSender = (
  lockKey: string,
  intent: ChangeIntent,
  questions: Questions,
  progress: Progress,
): ChangeTools['send'] => {
  /** Number of successful requests by name. */
  const counts = new Map<string, number>();
  const countOf = (name: string) => counts.get(name) ?? 0;

  return async (request, look, step = {}) => {
    const key = await ownPendingRequestsKey(lockKey);
    // After a sign-out, pending requests of the next user would count as this change's earlier attempts.
    questions.stopIfSignedOut();
    if (!progress.releaseTabLock) {
      progress.releaseTabLock = await acquireTabLock(key);
      if (!progress.releaseTabLock || (await wasCompletedSince(key, intent, progress.pressed)))
        throw new ChangedInOtherTabError();
    }

    markRequestSent(lockKey);
    const { name = '', kind = intent.what } = step;
    // Numbered, so that a retry finds the earlier request of each step with the same name.
    const planned = { ...intent, step: `${name}${countOf(name)}` };
    const isProvable = isKindProvable(kind);
    const toSend = {
      ...step,
      lockKey,
      key,
      planned,
      request,
      // If records can't prove this kind of change, a match may belong to another one.
      look: isProvable ? look : failIfFound(look),
      isProvable,
      isReversible: isKindReversible(kind),
      isState: isStateKind(kind),
    };
    // An older request that is still pending can replace a setting, but not a created record.
    const conflicts = step.createsRecord ? [] : await findConflicts(key, intent);
    const accepted = await sendUnlessDone(toSend, questions).catch((error: unknown) => {
      const isFollowed =
        error instanceof UnknownOutcomeError && step.followUp && showUnanswered(step.followUp);
      throw isFollowed ? new UnknownOutcomeError(true) : error;
    });
    const { id, reply, isEarlier, isCancelled } = accepted;
    progress.done += 1;
    // After a sign-out the request stays pending, so that its user learns of it before a retry.
    questions.stopIfSignedOut();

    claimRecordIds(id, reply);
    recordAcceptance(lockKey);
    // Before the request is removed from the pending ones: if the app is closed in between, a retry finds it.
    await step.onAccepted?.();
    await (isCancelled ? removeRequest(key, id) : markRequestAccepted(key, accepted, intent));
    // Stops other tabs in which the user has started the same change.
    await recordCompletion(key, intent);
    warnOfConflicts(key, conflicts);
    // The request has changed the data that the checks compared.
    questions.forgetChecks();
    if (!isEarlier) progress.sent += 1;
    counts.set(name, countOf(name) + 1);
    return reply;
  };
};
