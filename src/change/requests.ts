import { $st } from '@/base/texts/translate';
import { acquireTabLock } from '@/platform/connection/tabs';
import { setSent } from './busy';
import { type Accepted, deliver, type RequestToSend } from './deliver';
import { askAnew, askOnceMore, type Questions } from './questions';
import { warnOfConflicts } from './recovery/conflicts';
import { decideRetry } from './recovery/decideRetry';
import { claim, createSentRequest, noteAccepted } from './recovery/findCreatedRecord';
import {
  findEarlierRequest,
  markRequestAccepted,
  ownPendingRequestsKey,
  removePendingRequest,
} from './recovery/pendingRequests';
import { leavesProof } from './recovery/provenBy';
import { recordCompletion, wasCompletedSince } from './recovery/recentCompletions';
import { firstLookOf, lookOnce, onlyAbsence, Unknown } from './recovery/search';
import type { ChangeIntent } from './recovery/storedRequests';
import type { Tools } from './tools';

/** Another tab of the browser changes the same thing just now. */
class Elsewhere extends Error {
  constructor() {
    super($st('change_elsewhere'));
  }
}

/** What a change has come to so far. */
export interface Progress {
  /** When its user pressed, by the clock of this device. */
  pressed: number;
  /** How many of its requests went through, */
  done: number;
  /** and how many of those it has sent itself. The others had gone through before, without an answer. */
  sent: number;
  /** Lets other tabs change the same thing again. */
  releaseTabLock?: () => Promise<unknown>;
}

/**
 * Sends a request, unless an earlier one for the same has done it already. What happens to a request whose answer is lost:
 *
 * 1. `deliver` looks for what it has made, for some 20 seconds. Finding that is as good as an answer. Nobody looks where nothing would
 *    prove it (`provenBy`).
 * 2. If nothing is found, the change ends as "unknown". The request is kept on the phone, as a try.
 * 3. Its user wants the same again, even days later: this function comes upon the try, looks once more for what it has made, and does
 *    what `decideRetry` decides. Either the try has done the work, or it is sent again with the same id, or a new one is sent.
 */
const sendUnlessDone = async <Reply>(
  toSend: RequestToSend<Reply>,
  questions: Questions,
): Promise<Accepted<Reply>> => {
  const { lockKey, key, place, look, createsRecord, isProvable } = toSend;
  const earlier = await findEarlierRequest(key, place);
  if (!earlier) return deliver(createSentRequest(lockKey), toSend, questions);

  const { sent, time, isOld, isUnclear } = earlier;
  const firstLook = firstLookOf(sent.id, look);
  const lookBack = () => lookOnce(() => firstLook(sent));
  const found = isUnclear
    ? new Unknown()
    : await lookBack()
        .finally(questions.showSlowRequestToast())
        .catch((unknown: Unknown) => unknown);

  const sendNew = async () => {
    const isThere = found !== undefined && !(found instanceof Unknown);
    // What the earlier request has made must not pass for the work of the new one.
    if (isThere) noteAccepted(lockKey);
    // What became of the earlier one is known: nobody has to look for it again, even if a check stops the new one.
    if (isThere || isOld) await removePendingRequest(key, sent.id);
    return deliver(createSentRequest(lockKey), toSend, questions);
  };

  switch (decideRetry(earlier, found, { createsRecord, isProvable, isRefused: questions.isRefused() })) {
    case 'new':
      return sendNew();
    case 'sameAgain':
      return deliver(sent, toSend, questions, { time, lookBack });
    case 'wasEarlier':
      return { id: sent.id, reply: found as Reply, isEarlier: true };
    case 'askOnceMore':
      await questions.ask(askOnceMore());
      return sendNew();
    case 'askAnew':
      await questions.ask(askAnew());
      return sendNew();
    case 'unknown':
      throw new Unknown();
  }
};

export const createSend = (
  lockKey: string,
  wish: ChangeIntent,
  questions: Questions,
  progress: Progress,
): Tools['send'] => {
  /** How many requests of each name went through. */
  const counts = new Map<string, number>();
  const countOf = (name: string) => counts.get(name) ?? 0;

  return async (request, look, step = {}) => {
    const key = await ownPendingRequestsKey(lockKey);
    // Whoever has signed in meanwhile may have wanted the same: that would pass for an earlier try of this change.
    questions.stopIfGone();
    if (!progress.releaseTabLock) {
      progress.releaseTabLock = await acquireTabLock(key);
      if (!progress.releaseTabLock || (await wasCompletedSince(key, wish, progress.pressed)))
        throw new Elsewhere();
    }

    setSent(lockKey);
    const { name = '', kind = wish.what } = step;
    const place = { ...wish, step: `${name}${countOf(name)}` };
    const isProvable = leavesProof(kind);
    const toSend = {
      ...step,
      lockKey,
      key,
      place,
      request,
      look: isProvable ? look : onlyAbsence(look),
      isProvable,
    };
    const { id, reply, isEarlier } = await sendUnlessDone(toSend, questions);
    progress.done += 1;
    // Nobody would tell them: it stays a try, so that they learn of it before the same is sent again.
    questions.stopIfGone();

    claim(id, reply);
    noteAccepted(lockKey);
    await (isEarlier ? removePendingRequest(key, id) : markRequestAccepted(key, id, wish));
    await recordCompletion(key, wish);
    if (!step.createsRecord) await warnOfConflicts(lockKey, key, wish);
    questions.forgetChecks();
    if (!isEarlier) progress.sent += 1;
    counts.set(name, countOf(name) + 1);
    return reply;
  };
};
