import { markRequestSent } from './busy';
import type { ChangeLock } from './changeLock';
import type { Questions } from './questions';
import { canProveSuccess, proofOf } from './recovery/changeKinds';
import { findConflicts, warnOfConflicts } from './recovery/conflicts';
import { claimRecordIds, ignoreEarlierRecords } from './recovery/findCreatedRecord';
import { ownPendingRequestsKey, saveResponse } from './recovery/pendingRequests';
import { stopSameChangeInOtherTabs } from './recovery/recentCompletions';
import type { ChangeIntent } from './recovery/requestTypes';
import { failIfFound, UnknownOutcomeError } from './recovery/search';
import { removeRequest } from './recovery/storedRequests';
import { showSearchNotice } from './recovery/trackRequests';
import { sendOrRetry } from './sendOrRetry';
import type { ChangeTools } from './tools';

export interface Progress {
  /** Number of requests that succeeded. */
  done: number;
  /** Number of requests that this change has sent itself, without those of an earlier change whose responses were lost. */
  sent: number;
}

/**
 * Creates the function `send` of a change: see `ChangeTools`. It prevents that a request takes effect twice, such as a purchase: if
 * the user starts the same change in two browser tabs, or repeats it after a lost response.
 */
export const createRequestSender = (
  lockKey: string,
  intent: ChangeIntent,
  questions: Questions,
  progress: Progress,
  changeLock: ChangeLock,
): ChangeTools['send'] => {
  /** Number of successful requests by name. */
  const counts = new Map<string, number>();
  const countOf = (name: string) => counts.get(name) ?? 0;

  return async (request, search, options = {}) => {
    const key = await ownPendingRequestsKey(lockKey);
    // After a sign-out, pending requests of the next user would count as this change's earlier attempts.
    questions.stopIfSignedOut();
    await changeLock.acquire(key, intent);

    markRequestSent(lockKey);
    const { name = '', kind = intent.kind, createsRecord, followUp, onAccepted } = options;
    // Numbered, so that a retry tells requests with the same name apart.
    const planned = { ...intent, step: `${name}${countOf(name)}` };
    const proof = proofOf(kind);
    const toSend = {
      ...options,
      lockKey,
      key,
      planned,
      request,
      // Looks for the result in the server's records after a lost response. For some kinds of changes, a match proves nothing, as
      // another device may have caused it. The search then fails, so that the outcome stays unknown.
      search: canProveSuccess(proof) ? search : failIfFound(search),
      proof,
    };
    // If the response to an older request was lost, that request can still arrive after this one. It would then replace a setting,
    // such as the leverage. A created record, such as an order, can't be replaced.
    const conflicts = createsRecord ? [] : await findConflicts(key, intent);
    const accepted = await sendOrRetry(toSend, questions).catch((error: unknown) => {
      if (!(error instanceof UnknownOutcomeError) || !followUp) throw error;
      // The app goes on searching, as the follow-up depends on the result. A notice says so, unless the request is no longer stored.
      const isReportedLater = showSearchNotice(followUp);
      throw isReportedLater ? new UnknownOutcomeError({ isReportedLater }) : error;
    });
    // `isEarlier`: an earlier change has sent the request, and lost its response. `isCancelled`: the result was cancelled since.
    const { id, reply, isEarlier, isCancelled } = accepted;
    progress.done += 1;
    // After a sign-out the request stays pending, so that its user learns of it before a retry.
    questions.stopIfSignedOut();

    // If the response to a later request is lost, the search for its record must not find that of this one.
    claimRecordIds(id, reply);
    ignoreEarlierRecords(lockKey);
    // Called while the request is still stored as pending: if the app is closed in between, a retry finds it.
    await onAccepted?.();
    await (isCancelled ? removeRequest(key, id) : saveResponse(key, accepted, intent));
    await stopSameChangeInOtherTabs(key, intent);
    warnOfConflicts(key, conflicts);
    // The request has changed the data that the checks compared.
    questions.removeChecks();
    if (!isEarlier) progress.sent += 1;
    counts.set(name, countOf(name) + 1);
    return reply;
  };
};
