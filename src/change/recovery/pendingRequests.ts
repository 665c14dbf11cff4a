import { firstValueFrom } from 'rxjs';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import {
  type ChangeIntent,
  isSameIntent,
  isSameRequest,
  type PendingRequest,
  type PlannedRequest,
  type StoredFollowUp,
} from './requestTypes';
import { readPendingRequests, updateRequests } from './storedRequests';

// Requests are stored on the device before they are sent. If a response is lost and the user tries again, also after a restart,
// the app finds the earlier request here, and doesn't place the same order twice.

/** Milliseconds for which a sent request can still arrive at the server. */
export const maxDeliveryTime = 10 * minute;

/** Sorts the keys of a record, so that their order makes no difference. */
const withSortedKeys = (part: unknown): unknown =>
  isRecord(part) && !Array.isArray(part)
    ? Object.fromEntries(Object.entries(part).toSorted(([one], [other]) => (one < other ? -1 : 1)))
    : part;

/** Hashes what the user chose, for the `fingerprint` of a `ChangeIntent`. */
export const fingerprintOf = (choice: unknown): string =>
  md5Encrypt(JSON.stringify(choice, (_, part: unknown) => withSortedKeys(part)) ?? '');

/** Storage key of pending requests. `lockKey` names what they change, such as `structuredLoan/ID`: one change runs at a time. */
export const pendingRequestsKey = (lockKey: string, userId = '') => `${lockKey}/${userId}`;
/** The lock key within a storage key. User ids contain no slash. */
export const lockKeyOf = (key: string) => key.slice(0, key.lastIndexOf('/'));

/** Storage key for the signed-in user. */
export const ownPendingRequestsKey = async (lockKey: string): Promise<string> =>
  pendingRequestsKey(lockKey, await firstValueFrom(getTradeDependencyInstance().getUserId()));

/**
 * Await this before sending: the app can be closed before the response arrives. `time` is when the request was sent, `since` the
 * earliest time that its record on the server can have. `followUp`: the one that the user has confirmed last.
 */
export const savePendingRequest = (
  key: string,
  { id, since }: SentRequest,
  planned: PlannedRequest,
  { time = now(), followUp }: { time?: number; followUp?: StoredFollowUp } = {},
): Promise<void> =>
  updateRequests(key, (requests) => {
    // Replaces an earlier attempt. Other requests of the same change differ in their `step`, and are kept.
    const otherRequests = requests.filter(
      (one) => one.waitsFor === 'followUp' || !isSameRequest(one, planned),
    );
    const earlier = requests.find((one) => one.id === id);
    // The result may have been found while the user repeated the request. Its follow-up can then be done already, so keep both.
    if (earlier && earlier.waitsFor !== 'response') return [...otherRequests, { ...earlier, time }];
    return [...otherRequests, { id, since, time, ...planned, waitsFor: 'response', followUp }];
  });

/**
 * Called when a request was accepted. Removes it, or keeps it until its follow-up is done: the step after it, such as setting a
 * stop-loss. Also stores with the requests of other changes that a later one was accepted (`laterAccepted`).
 *
 * `isEarlier`: the response was lost, and the app has only found out now that the request was accepted. So requests of other
 * changes may be newer, and stay as they are.
 */
export const saveResponse = (
  key: string,
  { id, reply, isEarlier }: { id: string; reply?: unknown; isEarlier?: boolean },
  intent: ChangeIntent,
): Promise<void> =>
  updateRequests(key, (requests) => {
    // This request may itself be the follow-up of another one, which is then done.
    const replacedId = requests.find((one) => one.id === id)?.followUp?.replacedId;
    return requests
      .filter((one) => one.id !== replacedId)
      .map((one) => {
        if (one.id === id) {
          // If the app has found the result later, `trackRequests` reports it, and runs the follow-up.
          const waitsFor = isEarlier && one.followUp ? 'notice' : 'followUp';
          return { ...one, reply: reply ?? null, waitsFor };
        }
        // Requests with the same intent belong to the same change.
        if (isEarlier || isSameIntent(one, intent)) return one;
        const isSameKind = one.laterAccepted === 'sameKind' || one.kind === intent.kind;
        return { ...one, laterAccepted: isSameKind ? 'sameKind' : 'otherKind' };
      });
  });

/**
 * For an earlier request that the user repeats as a new one. It is removed, unless it has a follow-up, which the app still has to run
 * or report.
 */
export const keepOnlyFollowUp = (key: string, id: string): Promise<void> =>
  updateRequests(key, (requests) =>
    requests.flatMap((one) => {
      if (one.id !== id) return one;
      // An empty fingerprint equals no choice, so the next repetition isn't taken for this request.
      return one.followUp ? { ...one, fingerprint: '' } : [];
    }),
  );

/** Whether an unanswered request can still take effect. */
export const canStillArrive = ({ time, waitsFor }: PendingRequest): boolean =>
  waitsFor === 'response' && now() - time < maxDeliveryTime;

/** All pending requests with a storage key. `kind`: prefix of their kinds. */
export const findPendingRequests = async (key: string, kind = ''): Promise<readonly PendingRequest[]> => {
  await pendingChangeStore.open();
  return readPendingRequests(key).filter((one) => one.kind.startsWith(kind));
};

/** Whether a request with the same intent is pending. */
export const isRequestPending = async (key: string, intent: ChangeIntent): Promise<boolean> =>
  (await findPendingRequests(key)).some((one) => isSameIntent(one, intent));
