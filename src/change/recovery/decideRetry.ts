import { CancelledSince, PossibleResult, UnknownOutcomeError } from './search';

/** State of a request whose response was lost. */
export interface PendingRequestState {
  /** Sent too long ago to still arrive. */
  isOld: boolean;
  /** Whether a later change with the same lock key is pending, too, or was accepted. Rejected ones have no effect. */
  laterChange: 'none' | 'pending' | 'accepted';
  /** A later change was of the same kind, such as a second change of the leverage. */
  isReplaced: boolean;
}

/** What to do when the user repeats a request whose response was lost. */
export type RetryDecision =
  /** Send a new request with a new id, unrelated to the earlier one: that one is obsolete. */
  | 'sendNew'
  /** Repeat it with the same id, since it may still arrive: servers process each id only once. */
  | 'repeatWithSameId'
  /**
   * Repeat it with a new id, as another device may have changed the state after the earlier request: the server would ignore the
   * same id. If the earlier request arrives, too, it does no harm, as both set the same state.
   */
  | 'repeatWithNewId'
  /** Send nothing: the earlier request succeeded. */
  | 'useEarlierResult'
  /** The earlier request succeeded, but others followed: ask the user whether to repeat it. */
  | 'askIfSucceeded'
  /** The result of the earlier request will never be known: ask the user whether to send a new one. */
  | 'askIfUnknown'
  /** The result can't be read right now: send nothing. */
  | 'unknown';

/**
 * - `found`: the earlier request as found in the records, `undefined` if it isn't there, or `UnknownOutcomeError` if the search
 *   failed.
 * - `createsRecord`: the request creates a record that stays, such as an order.
 * - `isProvable`: records can prove that the request succeeded.
 * - `isState`: the request sets a state, so that sending it twice does no harm.
 * - `isOnlySearching`: a check has failed, so a new request can't be sent.
 */
export const decideRetry = (
  { isOld, laterChange, isReplaced }: PendingRequestState,
  found: unknown,
  { createsRecord = false, isProvable = true, isState = false, isOnlySearching = false },
): RetryDecision => {
  // The records can't be read right now. Usually, they show the result later, so nothing is sent. Otherwise, the user decides.
  if (found instanceof UnknownOutcomeError) {
    if (isOld || !isProvable) return 'askIfUnknown';
    // The later change may have affected the value, which then proves nothing. Created records can still be found.
    if (laterChange !== 'none' && !createsRecord) return 'askIfUnknown';
    return 'unknown';
  }
  // The records don't show the request: it has had no effect yet, or its value was replaced.
  if (found === undefined) {
    if (isOld) return 'sendNew';
    if (createsRecord) return 'repeatWithSameId';
    // The request may have set its value before a later change replaced it, so it isn't repeated.
    if (isReplaced) return 'sendNew';
    return isState ? 'repeatWithNewId' : 'repeatWithSameId';
  }
  // The created record was cancelled since, so repeating the choice is a new request.
  if (found instanceof CancelledSince) return 'sendNew';
  // Another device may have done the same since.
  if (found instanceof PossibleResult) return 'askIfUnknown';
  if (laterChange !== 'accepted') return 'useEarlierResult';
  // Don't offer a second order that can't be placed.
  if (createsRecord && isOnlySearching) return 'useEarlierResult';
  return 'askIfSucceeded';
};
