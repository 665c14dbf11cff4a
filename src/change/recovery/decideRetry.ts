import { canProveSuccess, type Proof } from './changeKinds';
import type { Finding } from './search';

/** State of a request whose response was lost. */
export interface EarlierRequestState {
  /** Whether it can still arrive at the server. False ten minutes after it was sent. */
  canArrive: boolean;
  /** Whether a later change with the same lock key is pending, too, or was accepted. Rejected ones have no effect. */
  laterChange: 'none' | 'pending' | 'accepted';
  /** A later change was of the same kind, such as a second change of the leverage, and may have replaced the value. */
  hasLaterOfSameKind: boolean;
}

/** What to do when the user repeats a request whose response was lost. */
export type RetryDecision =
  /** The earlier request no longer counts: send a new one, with a new id. */
  | 'startOver'
  /** Repeat it with the same id, since it may still arrive: servers process each id only once. */
  | 'repeatWithSameId'
  /**
   * Repeat a setting with a new id: another device may have replaced it since, and the server would ignore the same id. If
   * both requests arrive, that does no harm, as they set the same state.
   */
  | 'repeatWithNewId'
  /** Send nothing: the earlier request succeeded. */
  | 'useEarlierResult'
  /** The earlier request succeeded, but others followed: ask the user whether to repeat it. */
  | 'askToRepeatSucceeded'
  /** The result of the earlier request will never be known: ask the user whether to send a new one. */
  | 'askToRepeatUnknown'
  /** The result can't be read right now: send nothing, and report the outcome as unknown. */
  | 'reportUnknown';

interface RepeatedRequest {
  /** The request creates a record that stays, such as an order. */
  createsRecord?: boolean;
  proof: Proof;
  /** A check has failed, so a new request can't be sent. */
  isOnlySearching?: boolean;
}

/** `finding`: what the server's records show about the earlier request. */
export const decideRetry = (
  finding: Finding<unknown>['status'],
  { canArrive, laterChange, hasLaterOfSameKind }: EarlierRequestState,
  { createsRecord = false, proof, isOnlySearching = false }: RepeatedRequest,
): RetryDecision => {
  switch (finding) {
    case 'succeeded':
      if (laterChange !== 'accepted') return 'useEarlierResult';
      // Don't offer a second order that can't be placed.
      if (createsRecord && isOnlySearching) return 'useEarlierResult';
      return 'askToRepeatSucceeded';

    case 'cancelled':
      // For example, the user has closed the order since, and now wants another one.
      return 'startOver';

    case 'possible':
      // The records show such a change, but another device may have made it.
      return 'askToRepeatUnknown';

    case 'missing':
      if (!canArrive) return 'startOver';
      if (createsRecord) return 'repeatWithSameId';
      // The request may have set its value before a later change replaced it. The server would then ignore the same id.
      if (hasLaterOfSameKind) return 'startOver';
      return proof === 'state' ? 'repeatWithNewId' : 'repeatWithSameId';

    case 'unreadable':
      // Later, the records may show the result, so nothing is sent. In these cases they won't, and the user decides.
      if (!canArrive || !canProveSuccess(proof)) return 'askToRepeatUnknown';
      // The later change may have affected the value, which then proves nothing. Created records can still be found.
      if (laterChange !== 'none' && !createsRecord) return 'askToRepeatUnknown';
      return 'reportUnknown';
  }
};
