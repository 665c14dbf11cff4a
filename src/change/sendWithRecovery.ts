import { firstValueFrom, type Observable } from 'rxjs';
import { discardFieldDrafts } from '@/component/form/fieldDrafts';
import type { Questions } from './questions';
import { claimRecordIds, type SentRequest } from './recovery/findCreatedRecord';
import { saveResultSearch } from './recovery/firstSearches';
import { savePendingRequest } from './recovery/pendingRequests';
import { assignFollowUp } from './recovery/runFollowUp';
import {
  CancelledSince,
  isUnknown,
  PossibleResult,
  type ResultSearch,
  type SearchResult,
  searchUntilFound,
  UnknownOutcomeError,
} from './recovery/search';
import { type PlannedRequest, removeRequest } from './recovery/storedRequests';
import { type ChangeRequestOptions, VerifiedRequest } from './tools';

export interface RequestToSend<Reply> extends ChangeRequestOptions {
  lockKey: string;
  /** Storage key of the pending request. */
  key: string;
  planned: PlannedRequest;
  /** `answer`: the user's answer after a rejection, if `answerTo` asks for one. */
  request: (id: string, answer?: unknown) => Observable<Reply | VerifiedRequest<Reply>>;
  search: ResultSearch<Reply>;
  /** Whether the server's records can prove that the request succeeded. */
  isProvable: boolean;
  /** Whether another device can undo the request without a trace. Used by `sendOrRetry`. */
  isReversible: boolean;
  /** Whether the request sets a state, so that sending it twice does no harm. Used by `sendOrRetry`. */
  isState: boolean;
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
  findResult: () => Promise<SearchResult<Reply> | PossibleResult<Reply>>;
}

/**
 * Sends a request. If the response is lost, searches the server's records for the result. Continues with the actual request after
 * the user's verification (`VerifiedRequest`), and repeats a rejected one with the user's answer (`answerTo`).
 */
export const sendWithRecovery = async <Reply>(
  sent: SentRequest,
  {
    key,
    planned,
    request,
    search,
    isProvable,
    startsWithVerification,
    answerTo,
    followUp,
  }: RequestToSend<Reply>,
  { ask, checkAgain, stopIfSignedOut, showSlowRequestToast }: Questions,
  earlierAttempt?: EarlierAttempt<Reply>,
): Promise<Accepted<Reply>> => {
  const { id } = sent;
  const save = async (time?: number) =>
    savePendingRequest(key, sent, planned, { time, followUp: followUp && assignFollowUp(followUp, key, id) });
  /**
   * For a request that was rejected or never sent: it is no longer pending. If an earlier attempt can still arrive, that one
   * stays pending, with its original time.
   */
  const resetPending = () => (earlierAttempt ? save(earlierAttempt.time) : removeRequest(key, id));
  /** Searches for the result after a lost response. Throws `UnknownOutcomeError` if there is none. */
  const recover = async (error: unknown): Promise<Accepted<Reply>> => {
    const found = isProvable ? await searchUntilFound(() => search(sent), error) : undefined;
    stopIfSignedOut();
    if (found instanceof CancelledSince)
      return { id, reply: found.reply, isEarlier: false, isCancelled: true };
    if (found !== undefined) return { id, reply: found, isEarlier: false };
    // When the user repeats the change, this search runs again instead of a new one. Some searches find the result by a difference
    // to the state before the request, such as a higher margin. A new one would compare with a state that already includes it.
    saveResultSearch(id, search);
    throw new UnknownOutcomeError();
  };

  // Each round of the loop sends one request: the verification, the actual one, or a rejected one again with the user's answer.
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
      // Only the user's verification has taken place so far. The next round of the loop sends the actual request.
      await resetPending();
      isVerifying = false;
      sendNext = reply.request;
    } catch (error) {
      if (isUnknown(error)) {
        discardFieldDrafts();
        return await recover(error);
      }
      await resetPending();
      // The earlier attempt may have succeeded meanwhile, and be the reason for this rejection, as it has spent the money. Then
      // its result counts. Exceptions: `CancelledSince`, such as an order that the user has closed since, and `PossibleResult`, a
      // record that looks right, but that another device may have created.
      const found = await earlierAttempt?.findResult();
      const isUnusable = found instanceof CancelledSince || found instanceof PossibleResult;
      if (found !== undefined && !isUnusable) return { id, reply: found, isEarlier: true };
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
