import { Subject } from 'rxjs';
import { now } from '@/network/clock/now';
import { withTabLock } from '@/platform/connection/tabs';
import type { ChangeVariant } from './changeKinds';
import type { SentRequest } from './findCreatedRecord';
import { maxPendingTime, pendingChangeStore } from './pendingChangeStore';
import { readStoredList, writeStoredList } from './storedList';

// Requests that change something, such as a new order, are stored on the device before they are sent. After a lost response or a
// restart, the app can then find out whether they have succeeded: see `pendingRequests`. This file defines and stores the records.

/** What the user wants. A second tap with the same intent is a retry. It is stored, so its fields can't be renamed. */
export interface ChangeIntent {
  /** Kind of the change. */
  what: ChangeVariant;
  /** Fingerprint of everything the user chose. */
  chosen: string;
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
  kind: string;
  data?: unknown;
  /**
   * Set if this request is itself the follow-up of an earlier one: the id of that one. For example, editing an order cancels it,
   * and the follow-up places the new order.
   */
  carriesOut?: string;
  /** Names of the parts that are done. */
  completed?: readonly string[];
  isDone?: true;
}

/**
 * A request whose outcome the user doesn't know yet, or whose follow-up isn't done. It is stored on the device, so its fields can't
 * be renamed. `reply` and `isRead` show its state:
 *
 * - No `reply`: the response hasn't arrived, or was lost.
 * - `reply`, but not `isRead`: the request has succeeded, and `trackRequests` still has to report it.
 * - `reply` and `isRead`: the user knows the outcome. Only the follow-up is left.
 */
export interface PendingRequest extends PlannedRequest, Pick<SentRequest, 'id' | 'since'> {
  /** When the last attempt was sent. `since`, in contrast, is the earliest time that its record on the server can have. */
  time: number;
  /** A later change with the same lock key was accepted. If this request has succeeded, too, a retry asks before repeating it. */
  isPast?: boolean;
  /**
   * A later change was of the same kind, such as a second change of the leverage. If the server no longer has the value of this
   * request, it may have been applied and replaced since. So a retry is sent as a new request.
   */
  isReplaced?: boolean;
  followUp?: StoredFollowUp;
  /** Response or record, `null` if it is empty. Undefined until the request is known to have succeeded. */
  reply?: unknown;
  /** The user has read the outcome, so the request is no longer pending. It stays stored until its follow-up is done. */
  isRead?: boolean;
}

/** Emits when a pending request is added or removed. */
export const pendingRequestsChange$ = new Subject<void>();

const userIdOf = (key: string) => key.slice(key.lastIndexOf('/') + 1);
/**
 * Name of a list of all storage keys whose requests have a follow-up. It is needed because the names in the store are encrypted,
 * and can't be searched.
 */
const followUpKeysName = (key: string) => `followedKeys/${userIdOf(key)}`;

/**
 * Requests in the order in which they were sent, without those older than `maxPendingTime`. Their number isn't limited: the app
 * would send a forgotten request a second time. `key`: lock key and user id, from `pendingRequestsKey`.
 */
export const readRequests = (key: string) =>
  readStoredList<PendingRequest>(key).filter(({ time }) => now() - time < maxPendingTime);
export const readPendingRequests = (key: string) => readRequests(key).filter(({ isRead }) => !isRead);

export interface RequestWithFollowUp extends PendingRequest {
  followUp: StoredFollowUp;
  /** Storage key of the request. */
  key: string;
}

/** All requests of a user that have a follow-up. `key` can be any storage key of that user. */
export const readRequestsWithFollowUp = (key: string): RequestWithFollowUp[] =>
  readStoredList<string>(followUpKeysName(key)).flatMap((requestKey) =>
    readRequests(requestKey).flatMap(({ followUp, ...one }) =>
      followUp ? { ...one, followUp, key: requestKey } : [],
    ),
  );

/** Changes the stored requests while no other tab does. Then removes those that are read, and have no follow-up left to do. */
export const updateRequests = async (
  key: string,
  change: (requests: readonly PendingRequest[]) => readonly PendingRequest[],
): Promise<void> => {
  await pendingChangeStore.open();
  await withTabLock(`requests/${userIdOf(key)}`, async () => {
    const requests = change(readRequests(key)).filter(({ isRead, followUp }) => {
      const isFollowUpDue = followUp && !followUp.isDone;
      return !isRead || isFollowUpDue;
    });
    await writeStoredList(key, requests);

    const followUpKeys = readStoredList<string>(followUpKeysName(key));
    const hasFollowUp = requests.some(({ followUp }) => followUp);
    if (hasFollowUp === followUpKeys.includes(key)) return;
    const others = followUpKeys.filter((other) => other !== key);
    await writeStoredList(followUpKeysName(key), hasFollowUp ? [...others, key] : others);
  });
  pendingRequestsChange$.next();
};

export const updateRequest = (
  key: string,
  id: string,
  change: (request: PendingRequest) => Partial<PendingRequest>,
): Promise<void> =>
  updateRequests(key, (requests) =>
    requests.map((one) => (one.id === id ? { ...one, ...change(one) } : one)),
  );

export const removeRequest = (key: string, id: string): Promise<void> =>
  updateRequests(key, (requests) => requests.filter((one) => one.id !== id));

export const isSameIntent = (one: ChangeIntent, other: ChangeIntent): boolean =>
  one.what === other.what && one.chosen === other.chosen;

export const isSameRequest = (one: PlannedRequest, other: PlannedRequest): boolean =>
  isSameIntent(one, other) && one.step === other.step;
