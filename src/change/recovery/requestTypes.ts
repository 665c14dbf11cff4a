import type { ChangeVariant } from './changeKinds';
import type { SentRequest } from './findCreatedRecord';

/** What the user wants. A second tap with the same intent is a retry. */
export interface ChangeIntent {
  /** Kind of the change. */
  kind: ChangeVariant;
  /** Hash of everything the user chose, from `fingerprintOf`. */
  fingerprint: string;
}

/** One of the requests of a change. */
export interface PlannedRequest extends ChangeIntent {
  /** Name and number of the request within the change. */
  step: string;
}

/**
 * A follow-up is the step after an accepted request, such as setting the stop-loss of a new order. It is stored with the request,
 * so that it can still run after a restart of the app: see `followUps`.
 */
export interface StoredFollowUp {
  /** A `FollowUpKind`. */
  kind: string;
  data?: unknown;
  /** Id of the request whose follow-up is replaced by this one: see `replacedFollowUp` of `FollowUp`. */
  replacedId?: string;
  /** Names of the parts that are done. */
  completed?: readonly string[];
  isDone?: true;
}

/** A request whose outcome the user doesn't know yet, or whose follow-up isn't done. */
export interface PendingRequest extends PlannedRequest, Pick<SentRequest, 'id' | 'since'> {
  /** When the last attempt was sent. `since`, in contrast, is the earliest time that its record on the server can have. */
  time: number;
  /**
   * Why the request is still stored:
   *
   * - `response`: it hasn't arrived, or was lost.
   * - `notice`: the request has succeeded, but the user doesn't know that. `trackRequests` shows a notice.
   * - `followUp`: the user knows the outcome, but the follow-up isn't done.
   */
  waitsFor: 'response' | 'notice' | 'followUp';
  /** Response or record, `null` if it is empty. Undefined until the request is known to have succeeded. */
  reply?: unknown;
  /**
   * Set if a later change with the same lock key was accepted. `sameKind`: one of these changes was of the same kind, such as a
   * second change of the leverage, and may have replaced the value of this request.
   */
  laterAccepted?: 'sameKind' | 'otherKind';
  followUp?: StoredFollowUp;
}

export const isSameIntent = (one: ChangeIntent, other: ChangeIntent): boolean =>
  one.kind === other.kind && one.fingerprint === other.fingerprint;

export const isSameRequest = (one: PlannedRequest, other: PlannedRequest): boolean =>
  isSameIntent(one, other) && one.step === other.step;
