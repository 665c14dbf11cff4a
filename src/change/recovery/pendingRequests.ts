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
  readPendingRequests,
  type StoredFollowUp,
  updateRequests,
} from './storedRequests';

// Requests are stored on the device before they are sent. If a response is lost and the user tries again, also after a restart,
// the app finds the earlier request here, and doesn't place the same order twice.
//
// The stored fields can't be renamed. `what` is the kind of change and `chosen` a hash of the user's choice: both together are the
// intent. `reply` is set when the request has succeeded, and `isRead` when the user knows that. `PendingRequest` explains the
// others.

/** Milliseconds for which a sent request can still arrive at the server. */
export const maxDeliveryTime = 10 * minute;

/** Sorts the keys of a record, so that their order makes no difference. */
const withSortedKeys = (part: unknown): unknown =>
  isRecord(part) && !Array.isArray(part)
    ? Object.fromEntries(Object.entries(part).toSorted(([one], [other]) => (one < other ? -1 : 1)))
    : part;

/** Hashes what the user chose, for the `chosen` of a `ChangeIntent`. */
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
    const otherRequests = requests.filter((one) => one.isRead || !isSameRequest(one, planned));
    const earlier = requests.find((one) => one.id === id);
    // The result may have been found while the user repeated the request. Its follow-up can then be done already, so keep both.
    const isFound = earlier?.reply !== undefined;
    const request = isFound ? earlier : { id, since, ...planned, followUp };
    return [...otherRequests, { ...request, time }];
  });

/**
 * Called when a request was accepted. Removes it, or keeps it until its follow-up is done.
 *
 * Also marks all requests of other changes as older than this one (`isPast`): if they have succeeded, too, this change came after
 * them. `isEarlier` leaves them unmarked: after a lost response, the app has only found out now that this request was accepted,
 * so the others may be newer.
 */
export const markRequestAccepted = (
  key: string,
  { id, reply, isEarlier }: { id: string; reply?: unknown; isEarlier?: boolean },
  intent: ChangeIntent,
): Promise<void> =>
  updateRequests(key, (requests) => {
    // If this request was itself the follow-up of another one, that one isn't needed any more.
    const carriedOutId = requests.find((one) => one.id === id)?.followUp?.carriesOut;
    return requests
      .filter((one) => one.id !== carriedOutId)
      .map((one) => {
        if (one.id === id) {
          // `trackRequests` runs the follow-up of an earlier attempt, and then reports its outcome.
          const isReportedLater = isEarlier && one.followUp;
          return { ...one, reply: reply ?? null, isRead: !isReportedLater };
        }
        // Requests with the same intent belong to the same change.
        if (isEarlier || isSameIntent(one, intent)) return one;
        return { ...one, isPast: true, isReplaced: one.isReplaced || one.what === intent.what };
      });
  });

/**
 * For an earlier request that the user repeats as a new one: removes it, unless it has a follow-up that the app still has to run
 * or report.
 */
export const supersedeRequest = (key: string, id: string): Promise<void> =>
  updateRequests(key, (requests) =>
    requests.flatMap((one) => {
      if (one.id !== id) return one;
      // An empty `chosen` equals no choice, so the next repetition isn't taken for this request.
      return one.followUp ? { ...one, chosen: '' } : [];
    }),
  );

/** Whether a request without a known result can still take effect. */
export const canStillArrive = ({ time, reply }: PendingRequest): boolean =>
  reply === undefined && now() - time < maxDeliveryTime;

/** All pending requests with a storage key. `kind`: prefix of their kinds. */
export const findPendingRequests = async (key: string, kind = ''): Promise<readonly PendingRequest[]> => {
  await pendingChangeStore.open();
  return readPendingRequests(key).filter(({ what }) => what.startsWith(kind));
};

/** Whether a request with the same intent is pending. */
export const isRequestPending = async (key: string, intent: ChangeIntent): Promise<boolean> =>
  (await findPendingRequests(key)).some((one) => isSameIntent(one, intent));
