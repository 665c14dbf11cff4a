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
   * Repeat it with a new id. The earlier request may still arrive, too, which does no harm, as both set the same state. With the
   * same id, the server would ignore the repetition if it had processed the first one, even if another device has changed the state
   * since.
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
  if (found instanceof UnknownOutcomeError) {
    // Created records can still be found later. A value that later changes may have affected proves nothing.
    const isValueUnreliable = laterChange !== 'none' && !createsRecord;
    const willStayUnknown = isOld || isValueUnreliable || !isProvable;
    return willStayUnknown ? 'askIfUnknown' : 'unknown';
  }
  if (found === undefined) {
    // The earlier request may have set its value, which a later change has replaced since. So it is no longer repeated.
    const mayBeReplaced = isReplaced && !createsRecord;
    if (isOld || mayBeReplaced) return 'sendNew';
    return isState && !createsRecord ? 'repeatWithNewId' : 'repeatWithSameId';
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
