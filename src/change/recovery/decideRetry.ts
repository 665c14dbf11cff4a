import { CancelledSince, Unknown } from './search';

/** What has happened since a request was sent whose answer never came. */
export interface PendingRequestState {
  /** Too much time has passed for it to be still on its way. */
  isOld: boolean;
  /** Other changes of the same thing that were sent after it. Refused ones don't count: they have changed nothing. */
  followedBy: 'nothing' | 'unanswered' | 'accepted';
  /** One of them was of the same kind: another leverage after a leverage. */
  isReplaced: boolean;
}

/** What happens when the answer to a request never came, and its user wants the same again. */
export type RetryDecision =
  /** The earlier request is over: a new one is sent, with an id of its own. */
  | 'new'
  /** The earlier request may still arrive: it is sent again with the same id, so that servers act only once. */
  | 'sameAgain'
  /** The earlier request went through: nothing is sent. */
  | 'wasEarlier'
  /** The earlier request went through, and something else after it: its user says whether to do it a second time. */
  | 'askOnceMore'
  /** Nobody will find out any more what became of the earlier request: its user says whether to send a new one. */
  | 'askAnew'
  /** Nobody can tell just now: nothing is sent until somebody can. */
  | 'unknown';

/**
 * `found`: what looking for the earlier request gave, or `Unknown` where that failed. `createsRecord`: it makes an order or the like,
 * which stays in a list whatever comes after it. `isProvable`: something else than its answer can tell that it was made. `isRefused`: a
 * check has said no to a new one.
 */
export const decideRetry = (
  { isOld, followedBy, isReplaced }: PendingRequestState,
  found: unknown,
  { createsRecord = false, isProvable = true, isRefused = false },
): RetryDecision => {
  if (found instanceof Unknown) {
    // A list can be read later. A figure that something else may have changed, too, never tells.
    const isHidden = followedBy !== 'nothing' && !createsRecord;
    return isOld || isHidden || !isProvable ? 'askAnew' : 'unknown';
  }
  if (found === undefined) {
    // A setting may have been made, and replaced since. Servers would not make it again for the same id.
    const mayBeUndone = isReplaced && !createsRecord;
    return isOld || mayBeUndone ? 'new' : 'sameAgain';
  }
  if (found instanceof CancelledSince) return 'new';
  if (followedBy !== 'accepted') return 'wasEarlier';
  // Nobody is asked about a second order that can't be placed.
  return createsRecord && isRefused ? 'wasEarlier' : 'askOnceMore';
};
