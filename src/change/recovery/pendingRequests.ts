import { firstValueFrom } from 'rxjs';
import { isBusy } from '@/change/busy';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { acquireTabLock } from '@/platform/connection/tabs';
import { isKnownKind } from './changeKinds';
import type { PendingRequestState } from './decideRetry';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import {
  type ChangeIntent,
  isSameIntent,
  isSameRequest,
  type PendingRequest,
  type PlannedRequest,
  readPendingRequests,
  writePendingRequests,
} from './storedRequests';

/** Milliseconds for which a sent request can still arrive at the server. */
export const maxDeliveryTime = 10 * minute;

/**
 * Hashes what the user chose. A `ChangeIntent` consists of this hash (`chosen`) and the kind of the change (`what`). The order of
 * keys makes no difference.
 */
export const fingerprintOf = (intent: unknown): string =>
  md5Encrypt(
    JSON.stringify(intent, (_, part: unknown) =>
      isRecord(part) && !Array.isArray(part)
        ? Object.fromEntries(Object.entries(part).toSorted(([one], [other]) => (one < other ? -1 : 1)))
        : part,
    ) ?? '',
  );

/** Storage key of pending requests. `lockKey` names what they change, such as `structuredLoan/ID`: one change runs at a time. */
export const pendingRequestsKey = (lockKey: string, userId = '') => `${lockKey}/${userId}`;
/** User ids contain no slash. */
export const lockKeyOf = (key: string) => key.slice(0, key.lastIndexOf('/'));

/** Storage key for the signed-in user. */
export const ownPendingRequestsKey = async (lockKey: string): Promise<string> =>
  pendingRequestsKey(lockKey, await firstValueFrom(getTradeDependencyInstance().getUserId()));

/** Storage keys of requests without a known result, by request id. Empty after a restart of the app. */
const keys = new Map<string, string>();

/**
 * Await this before sending: the app can be closed before the response arrives. `time` is when the request was sent, `since` the
 * earliest time that its record on the server can have.
 */
export const savePendingRequest = (
  key: string,
  { id, since }: SentRequest,
  planned: PlannedRequest,
  time = now(),
): Promise<void> => {
  keys.set(id, key);
  // Replaces an earlier attempt. Other requests of the same change differ in their `step`, and are kept.
  const others = readPendingRequests(key).filter((one) => !isSameRequest(one, planned));
  return writePendingRequests(key, [...others, { id, since, ...planned, time }]);
};

export const removePendingRequest = (key: string, id: string): Promise<void> => {
  keys.delete(id);
  return writePendingRequests(
    key,
    readPendingRequests(key).filter((one) => one.id !== id),
  );
};

/**
 * Removes an accepted request, and marks requests with another intent as older than an accepted one. Requests with the same
 * intent are further steps of the same change, and stay as they are.
 */
export const markRequestAccepted = (key: string, id: string, intent: ChangeIntent): Promise<void> => {
  keys.delete(id);
  const others = readPendingRequests(key).filter((one) => one.id !== id);
  return writePendingRequests(
    key,
    others.map((one) =>
      isSameIntent(one, intent)
        ? one
        : { ...one, isPast: true, isReplaced: one.isReplaced || one.what === intent.what },
    ),
  );
};

/** All pending requests with a storage key. `kind`: prefix of their kinds. */
export const findPendingRequests = async (key: string, kind = ''): Promise<readonly PendingRequest[]> => {
  await pendingChangeStore.open();
  return readPendingRequests(key).filter(({ what }) => what.startsWith(kind));
};

/** Whether a request with the same intent is pending. */
export const isRequestPending = async (key: string, intent: ChangeIntent): Promise<boolean> => {
  await pendingChangeStore.open();
  return readPendingRequests(key).some((one) => isSameIntent(one, intent));
};

/** Requests of the same kind, but with another choice, that can still arrive. */
export const findConflictingRequests = async (
  key: string,
  intent: ChangeIntent,
): Promise<PendingRequest[]> => {
  await pendingChangeStore.open();
  return readPendingRequests(key).filter(
    (one) => one.what === intent.what && one.chosen !== intent.chosen && now() - one.time < maxDeliveryTime,
  );
};

/** `pending`: all requests with the storage key of `one`, in the order in which they were sent. */
const stateOf = (pending: readonly PendingRequest[], one: PendingRequest): PendingRequestState => {
  /** Requests with another intent that were sent later, and are pending, too. */
  const unanswered = pending.slice(pending.indexOf(one)).filter((other) => !isSameIntent(other, one));
  const follower = unanswered.length > 0 ? 'unanswered' : 'nothing';
  return {
    isOld: now() - one.time >= maxDeliveryTime,
    followedBy: one.isPast ? 'accepted' : follower,
    isReplaced: one.isReplaced === true || unanswered.some(({ what }) => what === one.what),
  };
};

export interface EarlierRequest extends PendingRequestState {
  sent: SentRequest;
  /** Time of the last attempt. */
  time: number;
  /** Stored by an older version of the app, with other kinds of changes: only the user knows whether it is the same change. */
  isUnclear: boolean;
}

/** Finds the same request of an earlier change whose response was lost, however long ago. */
export const findEarlierRequest = async (
  key: string,
  planned: PlannedRequest,
): Promise<EarlierRequest | undefined> => {
  await pendingChangeStore.open();
  const pending = readPendingRequests(key);
  const earlier =
    pending.find((one) => isSameRequest(one, planned)) ??
    pending.find((one) => !isKnownKind(one.what) && isSameRequest({ ...one, what: planned.what }, planned));
  if (!earlier) return undefined;
  const { id, since, time } = earlier;
  const state = stateOf(pending, earlier);
  const isUnclear = !isKnownKind(earlier.what);
  return {
    ...state,
    // For an unclear request, `isOld` makes `decideRetry` ask the user.
    isOld: state.isOld || isUnclear,
    isUnclear,
    sent: { id, since, isFollowed: state.followedBy !== 'nothing' },
    time,
  };
};

/** Whether the result of a request is still unknown. */
export const isRequestUnresolved = (id: string): boolean => keys.has(id);
/** Like `isRequestUnresolved`, but also true after a restart of the app. */
export const isStoredAsPending = (key: string, id: string): boolean =>
  readPendingRequests(key).some((one) => one.id === id);

/**
 * Removes a request whose result was found after its change had ended as "unknown", so that a repetition is a new request. The
 * caller then informs the user.
 *
 * Returns `undefined` if there is nothing to report:
 * - Another change with the same lock key is running, here or in another tab. It will find the request itself.
 * - Another tab has reported it already.
 *
 * `key`: storage key. It must be passed after a restart of the app. `isFollowed`: another change was sent later, which may have
 * affected the same value.
 */
export const resolvePendingRequest = async (
  id: string,
  key = keys.get(id),
): Promise<{ isFollowed: boolean } | undefined> => {
  if (key === undefined || isBusy(lockKeyOf(key))) return undefined;
  const release = await acquireTabLock(key);
  if (!release) return undefined;
  try {
    await pendingChangeStore.open();
    if (isBusy(lockKeyOf(key))) return undefined;
    const pending = readPendingRequests(key);
    const resolved = pending.find((one) => one.id === id);
    if (!resolved) {
      keys.delete(id);
      return undefined;
    }
    await removePendingRequest(key, id);
    return { isFollowed: stateOf(pending, resolved).followedBy !== 'nothing' };
  } finally {
    await release();
  }
};
