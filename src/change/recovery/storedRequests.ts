import { Subject } from 'rxjs';
import { now } from '@/network/clock/now';
import type { ChangeVariant } from './changeKinds';
import type { SentRequest } from './findCreatedRecord';
import { maxPendingTime } from './pendingChangeStore';
import { readStoredList, writeStoredList } from './storedList';

/** What the user wants. A second tap with the same intent is a retry. */
export interface ChangeIntent {
  what: ChangeVariant;
  /** Fingerprint of everything the user chose. */
  chosen: string;
}

/** One of the requests of a change. */
export interface PlannedRequest extends ChangeIntent {
  /** Name and number of the request within the change. */
  step: string;
}

/** A request without a response. It is stored on the device, so its fields can't be renamed. */
export interface PendingRequest extends PlannedRequest, Pick<SentRequest, 'id' | 'since'> {
  /** When the last attempt was sent. `since` is the earliest time that its record on the server can have. */
  time: number;
  /** A later change was accepted, of any kind. If this request has succeeded, too, a retry asks the user before repeating it. */
  isPast?: boolean;
  /**
   * The later change was of the same kind, so it may have replaced the setting of this request. If records don't show the
   * setting, a retry is sent as a new request.
   */
  isReplaced?: boolean;
}

/** Emits when a pending request is added or removed. */
export const pendingRequestsChange$ = new Subject<void>();

/**
 * Pending requests in the order in which they were sent, without those older than `maxPendingTime`. Their number isn't limited:
 * the app would send a forgotten request a second time. `key`: lock key and user id, from `pendingRequestsKey`.
 */
export const readPendingRequests = (key: string) =>
  readStoredList<PendingRequest>(key).filter(({ time }) => now() - time < maxPendingTime);

export const writePendingRequests = async (
  key: string,
  requests: readonly PendingRequest[],
): Promise<void> => {
  await writeStoredList(key, requests);
  pendingRequestsChange$.next();
};

export const isSameIntent = (one: ChangeIntent, other: ChangeIntent): boolean =>
  one.what === other.what && one.chosen === other.chosen;

export const isSameRequest = (one: PlannedRequest, other: PlannedRequest): boolean =>
  isSameIntent(one, other) && one.step === other.step;
