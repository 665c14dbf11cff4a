import { firstValueFrom, type Observable } from 'rxjs';
import { discardFieldDrafts } from '@/component/form/fieldDrafts';
import type { Questions } from './questions';
import { canProveSuccess, type Proof } from './recovery/changeKinds';
import { claimRecordIds, type SentRequest } from './recovery/findCreatedRecord';
import { saveResultSearch } from './recovery/firstSearches';
import { savePendingRequest } from './recovery/pendingRequests';
import type { PlannedRequest } from './recovery/requestTypes';
import { assignFollowUp } from './recovery/runFollowUp';
import {
  CancelledSince,
  type Finding,
  isUnknown,
  type ResultSearch,
  searchUntilFound,
  UnknownOutcomeError,
} from './recovery/search';
import { removeRequest } from './recovery/storedRequests';
import { type ChangeRequestOptions, VerifiedRequest } from './tools';

export interface RequestToSend<Reply> extends ChangeRequestOptions {
  lockKey: string;
  /** Storage key of the pending request. */
  key: string;
  planned: PlannedRequest;
  /** `answer`: the user's answer after a rejection, if `answerTo` asks for one. */
  request: (id: string, answer?: unknown) => Observable<Reply | VerifiedRequest<Reply>>;
  search: ResultSearch<Reply>;
  /** What the server's records can prove about the request. */
  proof: Proof;
}

/** A request that succeeded. */
export interface Accepted<Reply> {
  id: string;
  reply: Reply;
  /** Sent by an earlier change, whose response was lost. */
  isEarlier: boolean;
  /** Its result was found, but had been cancelled by then. */
  isCancelled?: boolean;
}

/** The first attempt, if the user repeats a change after a lost response. It can still arrive at the server. */
interface EarlierAttempt<Reply> {
  /** When it was sent. */
  time: number;
  /** Searches the server's records for its result. */
  findResult: () => Promise<Finding<Reply>>;
}

/**
 * Sends a request. If the response is lost, searches the server's records for the result. Continues with the actual request after
 * the user's verification (`VerifiedRequest`), and repeats a rejected one with the user's answer (`answerTo`).
 */
export const sendWithRecovery = async <Reply>(
  sent: SentRequest,
  { key, planned, request, search, proof, startsWithVerification, answerTo, followUp }: RequestToSend<Reply>,
  { ask, checkAgain, stopIfSignedOut, showSlowRequestToast }: Questions,
  earlierAttempt?: EarlierAttempt<Reply>,
): Promise<Accepted<Reply>> => {
  const { id } = sent;
  const save = async (time?: number) =>
    savePendingRequest(key, sent, planned, { time, followUp: followUp && assignFollowUp(followUp, key, id) });
  /**
   * Called if the request was rejected or never sent, so that it isn't pending. If this is a retry, the earlier attempt can still
   * arrive, and stays pending with its original time.
   */
  const forgetAttempt = () => (earlierAttempt ? save(earlierAttempt.time) : removeRequest(key, id));
  /** Searches for the result after a lost response. Throws `UnknownOutcomeError` if there is none. */
  const recover = async (error: unknown): Promise<Accepted<Reply>> => {
    const found = canProveSuccess(proof) ? await searchUntilFound(() => search(sent), error) : undefined;
    stopIfSignedOut();
    if (found instanceof CancelledSince)
      return { id, reply: found.reply, isEarlier: false, isCancelled: true };
    if (found !== undefined) return { id, reply: found, isEarlier: false };
    // When the user repeats the change, this search runs again instead of a new one. Some searches find the result by a difference
    // to the state before the request, such as a higher margin. A new one would compare with a state that already includes it.
    saveResultSearch(id, search);
    throw new UnknownOutcomeError();
  };

  // Usually ends in the first round. Two cases set `sendNext`, and need another one:
  //
  // - The request has only verified the user (`VerifiedRequest`): the actual one follows.
  // - The request was rejected, and the user has answered the question of `answerTo`: it is repeated with the answer.
  let sendNext = () => request(id);
  let isVerifying = startsWithVerification === true;
  for (;;) {
    await checkAgain();
    // If the app is closed during the verification, nothing was sent.
    if (!isVerifying) await save();
    stopIfSignedOut();
    // Marks the id as that of this request. Searches for the results of other requests then skip the record that this one creates.
    claimRecordIds(id);
    // During the verification, the exchange may wait for the user, who solves a captcha on top of the page.
    const hideToast = isVerifying ? () => undefined : showSlowRequestToast();
    try {
      // Not cancelled at sign-out: the server may already have the request.
      const reply = await firstValueFrom(sendNext());
      if (!(reply instanceof VerifiedRequest)) {
        // The form was sent: its texts must not reappear if the user has to sign in again.
        discardFieldDrafts();
        return { id, reply, isEarlier: false };
      }
      // Only the user's verification has taken place so far.
      await forgetAttempt();
      isVerifying = false;
      sendNext = reply.request;
    } catch (error) {
      if (isUnknown(error)) {
        discardFieldDrafts();
        return await recover(error);
      }
      await forgetAttempt();
      // The earlier attempt may have succeeded meanwhile, and be the reason for this rejection, as it has spent the money. Then
      // its result counts.
      const finding = await earlierAttempt?.findResult();
      if (finding?.status === 'succeeded') return { id, reply: finding.reply, isEarlier: true };
      if (finding?.status === 'unreadable') throw new UnknownOutcomeError();
      if (!answerTo) throw error;
      hideToast();
      // `answerTo` throws the error again if the user can't resolve it.
      const answer = await ask(answerTo(error));
      sendNext = () => request(id, answer);
    } finally {
      hideToast();
    }
  }
};
