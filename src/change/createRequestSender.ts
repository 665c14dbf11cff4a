import { $st } from '@/base/texts/translate';
import { acquireTabLock } from '@/platform/connection/tabs';
import { markRequestSent } from './busy';
import { NothingSentError } from './NothingSentError';
import type { Questions } from './questions';
import { isKindProvable, isKindReversible, isStateKind } from './recovery/changeKinds';
import { findConflicts, warnOfConflicts } from './recovery/conflicts';
import { claimRecordIds, recordAcceptance } from './recovery/findCreatedRecord';
import { markRequestAccepted, ownPendingRequestsKey } from './recovery/pendingRequests';
import { recordCompletion, wasCompletedSince } from './recovery/recentCompletions';
import { failIfFound, UnknownOutcomeError } from './recovery/search';
import { type ChangeIntent, removeRequest } from './recovery/storedRequests';
import { showSearchNotice } from './recovery/trackRequests';
import { sendOrRetry } from './sendOrRetry';
import type { ChangeTools } from './tools';

/** Another browser tab is making a change with the same lock key. */
export class ChangedInOtherTabError extends NothingSentError {
  constructor() {
    super($st('change_elsewhere'));
  }
}

export interface Progress {
  /** By the clock of this device. */
  tapTime: number;
  /** Number of requests that succeeded. */
  done: number;
  /** Number of requests that this change has sent itself, without those of an earlier change whose responses were lost. */
  sent: number;
  /** Set before the first request. `change` calls it at the end. */
  releaseTabLock?: () => Promise<unknown>;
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
): ChangeTools['send'] => {
  /** Number of successful requests by name. */
  const counts = new Map<string, number>();
  const countOf = (name: string) => counts.get(name) ?? 0;

  return async (request, search, options = {}) => {
    const key = await ownPendingRequestsKey(lockKey);
    // After a sign-out, pending requests of the next user would count as this change's earlier attempts.
    questions.stopIfSignedOut();
    if (!progress.releaseTabLock) {
      progress.releaseTabLock = await acquireTabLock(key);
      // Another tab holds the lock, or has completed the same change since the user tapped the button in this one.
      if (!progress.releaseTabLock || (await wasCompletedSince(key, intent, progress.tapTime)))
        throw new ChangedInOtherTabError();
    }

    markRequestSent(lockKey);
    const { name = '', kind = intent.what, createsRecord, followUp, onAccepted } = options;
    // Numbered, so that a retry tells requests with the same name apart.
    const planned = { ...intent, step: `${name}${countOf(name)}` };
    const isProvable = isKindProvable(kind);
    const toSend = {
      ...options,
      lockKey,
      key,
      planned,
      request,
      // After a lost response, `search` looks for the result in the server's records. For some kinds of changes, a matching record
      // proves nothing, as another device may have caused it. The outcome is then reported as unknown.
      search: isProvable ? search : failIfFound(search),
      isProvable,
      isReversible: isKindReversible(kind),
      isState: isStateKind(kind),
    };
    // If the response to an older request was lost, that request can still arrive after this one. It would then replace a setting,
    // such as the leverage. A created record, such as an order, can't be replaced.
    const conflicts = createsRecord ? [] : await findConflicts(key, intent);
    const accepted = await sendOrRetry(toSend, questions).catch((error: unknown) => {
      if (!(error instanceof UnknownOutcomeError) || !followUp) throw error;
      // Shows that the app goes on searching. False if the request isn't stored, so that its result is never reported.
      const isReportedLater = showSearchNotice(followUp);
      throw isReportedLater ? new UnknownOutcomeError({ isReportedLater }) : error;
    });
    // `isEarlier`: an earlier change has sent the request, and lost its response. `isCancelled`: the result was cancelled since.
    const { id, reply, isEarlier, isCancelled } = accepted;
    progress.done += 1;
    // After a sign-out the request stays pending, so that its user learns of it before a retry.
    questions.stopIfSignedOut();

    // If the response to a later request is lost, the search for its record must not find that of this request.
    claimRecordIds(id, reply);
    recordAcceptance(lockKey);
    // Called while the request is still stored as pending: if the app is closed in between, a retry finds it.
    await onAccepted?.();
    await (isCancelled ? removeRequest(key, id) : markRequestAccepted(key, accepted, intent));
    // Stops other tabs in which the user has started the same change.
    await recordCompletion(key, intent);
    warnOfConflicts(key, conflicts);
    // The request has changed the data that the checks compared.
    questions.removeChecks();
    if (!isEarlier) progress.sent += 1;
    counts.set(name, countOf(name) + 1);
    return reply;
  };
};
