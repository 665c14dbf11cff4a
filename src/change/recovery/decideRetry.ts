import { CancelledSince, PossibleResult, UnknownOutcomeError } from './search';

/** State of a request whose response was lost. */
export interface PendingRequestState {
  /** Sent too long ago to still arrive. */
  isOld: boolean;
  /** Later changes with the same lock key. Rejected ones have no effect, and don't count. */
  followedBy: 'nothing' | 'unanswered' | 'accepted';
  /** A later change was of the same kind, such as a second change of the leverage. */
  isReplaced: boolean;
}

/** What to do when the user repeats a request whose response was lost. */
export type RetryDecision =
  /** Send a new request with a new id: the earlier one is obsolete. */
  | 'new'
  /** Repeat it with the same id, since it may still arrive: servers process each id only once. */
  | 'sameAgain'
  /** Repeat it with a new id: if another device has replaced the setting since, the server would ignore the same id. */
  | 'anotherId'
  /** Send nothing: the earlier request succeeded. */
  | 'wasEarlier'
  /** The earlier request succeeded, but others followed: ask the user whether to repeat it. */
  | 'askOnceMore'
  /** The result of the earlier request will never be known: ask the user whether to send a new one. */
  | 'askAnew'
  /** The result can't be read right now: send nothing. */
  | 'unknown';

/**
 * - `found`: the earlier request as found in the records, `undefined` if it isn't there, or `UnknownOutcomeError` if the search
 *   failed.
 * - `createsRecord`: the request creates a record that stays, such as an order.
 * - `isProvable`: records can prove that the request succeeded.
 * - `isState`: the request sets a state, so that sending it twice does no harm.
 * - `isRejected`: a check has rejected a new request.
 */
export const decideRetry = (
  { isOld, followedBy, isReplaced }: PendingRequestState,
  found: unknown,
  { createsRecord = false, isProvable = true, isState = false, isRejected = false },
): RetryDecision => {
  if (found instanceof UnknownOutcomeError) {
    // Created records can still be found later. A value that later changes may have affected proves nothing.
    const isValueUnreliable = followedBy !== 'nothing' && !createsRecord;
    return isOld || isValueUnreliable || !isProvable ? 'askAnew' : 'unknown';
  }
  if (found === undefined) {
    // The setting may have been applied, and replaced since. Servers would ignore the same id.
    const mayBeReplaced = isReplaced && !createsRecord;
    if (isOld || mayBeReplaced) return 'new';
    return isState && !createsRecord ? 'anotherId' : 'sameAgain';
  }
  // The created record was cancelled since, so repeating the choice is a new request.
  if (found instanceof CancelledSince) return 'new';
  // Another device may have done the same since.
  if (found instanceof PossibleResult) return 'askAnew';
  if (followedBy !== 'accepted') return 'wasEarlier';
  // Don't offer a second order that can't be placed.
  return createsRecord && isRejected ? 'wasEarlier' : 'askOnceMore';
};
