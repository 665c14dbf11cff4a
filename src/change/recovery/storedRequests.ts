import { Subject } from 'rxjs';
import { now } from '@/network/clock/now';
import { withTabLock } from '@/platform/connection/tabs';
import { maxPendingTime, pendingChangeStore } from './pendingChangeStore';
import { formatRequest, parseRequest, type RequestOnDevice } from './requestFormat';
import type { PendingRequest, StoredFollowUp } from './requestTypes';
import { readStoredList, writeStoredList } from './storedList';

// Requests that change something, such as a new order, are stored on the device before they are sent. After a lost response or a
// restart, the app can then find out whether they have succeeded: see `pendingRequests`. This file reads and writes the records.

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
  readStoredList<RequestOnDevice>(key)
    .map(parseRequest)
    .filter(({ time }) => now() - time < maxPendingTime);
/** Requests whose outcome the user doesn't know yet. */
export const readPendingRequests = (key: string) =>
  readRequests(key).filter(({ waitsFor }) => waitsFor !== 'followUp');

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

/** Changes the stored requests while no other tab does. Then removes those that only wait for a follow-up that is done. */
export const updateRequests = async (
  key: string,
  change: (requests: readonly PendingRequest[]) => readonly PendingRequest[],
): Promise<void> => {
  await pendingChangeStore.open();
  await withTabLock(`requests/${userIdOf(key)}`, async () => {
    const requests = change(readRequests(key)).filter(({ waitsFor, followUp }) => {
      const isFollowUpDue = followUp && !followUp.isDone;
      return waitsFor !== 'followUp' || isFollowUpDue;
    });
    await writeStoredList(key, requests.map(formatRequest));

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
