import { firstValueFrom } from 'rxjs';
import { isBusy } from '@/change/busy';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { acquireTabLock } from '@/platform/connection/tabs';
import type { PendingRequestState } from './decideRetry';
import type { SentRequest } from './findCreatedRecord';
import { pendingChangeStore } from './pendingChangeStore';
import { isKnownKind } from './provenBy';
import {
  type ChangeIntent,
  isSameIntent,
  isSameRequest,
  type PendingRequest,
  type PlannedRequest,
  readPendingRequests,
  writePendingRequests,
} from './storedRequests';

/** Milliseconds for which a request can still be on its way. */
export const maxDeliveryTime = 10 * minute;

/** By what the next tap is known as the same wish, in whichever order its parts are named. */
export const fingerprintOf = (wish: unknown): string =>
  md5Encrypt(
    JSON.stringify(wish, (_, part: unknown) =>
      isRecord(part) && !Array.isArray(part)
        ? Object.fromEntries(Object.entries(part).toSorted(([one], [other]) => (one < other ? -1 : 1)))
        : part,
    ) ?? '',
  );

/** Under which the tries of one thing by one user are kept. */
export const pendingRequestsKey = (lockKey: string, userId = '') => `${lockKey}/${userId}`;
/** Ids of users hold no slash. */
const thingOf = (key: string) => key.slice(0, key.lastIndexOf('/'));

/** The key of whoever is signed in now. */
export const ownPendingRequestsKey = async (lockKey: string): Promise<string> =>
  pendingRequestsKey(lockKey, await firstValueFrom(getTradeDependencyInstance().getUserId()));

/** Under which key a try was kept, by its id. */
const keys = new Map<string, string>();

/** Comes before the request, which waits until this is written: the page can be closed before the answer is there. */
export const savePendingRequest = (
  key: string,
  { id, since }: SentRequest,
  place: PlannedRequest,
  time = now(),
): Promise<void> => {
  keys.set(id, key);
  const others = readPendingRequests(key).filter((one) => !isSameRequest(one, place));
  return writePendingRequests(key, [...others, { id, since, ...place, time }]);
};

export const removePendingRequest = (key: string, id: string): Promise<void> => {
  keys.delete(id);
  return writePendingRequests(
    key,
    readPendingRequests(key).filter((one) => one.id !== id),
  );
};

/** Notes that a request was accepted. All others about the same thing that still have no answer were sent before it. */
export const markRequestAccepted = (key: string, id: string, wish: ChangeIntent): Promise<void> => {
  keys.delete(id);
  const others = readPendingRequests(key).filter((one) => one.id !== id);
  return writePendingRequests(
    key,
    others.map((one) =>
      isSameIntent(one, wish)
        ? one
        : { ...one, isPast: true, isReplaced: one.isReplaced || one.what === wish.what },
    ),
  );
};

/** The marks of all wishes of which a request is without an answer, and when it was sent last. `kind`: how their names begin. */
export const pendingFingerprints = async (key: string, kind = ''): Promise<ReadonlyMap<string, number>> => {
  await pendingChangeStore.read();
  const tries = readPendingRequests(key).filter(({ what }) => what.startsWith(kind));
  return new Map(tries.map(({ chosen, time }) => [chosen, time]));
};

/** Whether any request for the same is without an answer. */
export const isRequestPending = async (key: string, wish: ChangeIntent): Promise<boolean> => {
  await pendingChangeStore.read();
  return readPendingRequests(key).some((one) => isSameIntent(one, wish));
};

/** Other wishes of the same kind that may still arrive. */
export const findConflictingRequests = async (key: string, wish: ChangeIntent): Promise<PendingRequest[]> => {
  await pendingChangeStore.read();
  return readPendingRequests(key).filter(
    (one) => one.what === wish.what && one.chosen !== wish.chosen && now() - one.time < maxDeliveryTime,
  );
};

/** What has happened since a try was sent. */
const aftermathOf = (tries: readonly PendingRequest[], one: PendingRequest): PendingRequestState => {
  const unanswered = tries.slice(tries.indexOf(one)).filter((other) => !isSameIntent(other, one));
  const follower = unanswered.length > 0 ? 'unanswered' : 'nothing';
  return {
    isOld: now() - one.time >= maxDeliveryTime,
    followedBy: one.isPast ? 'accepted' : follower,
    isReplaced: one.isReplaced === true || unanswered.some(({ what }) => what === one.what),
  };
};

export interface EarlierRequest extends PendingRequestState {
  sent: SentRequest;
  /** When it was sent last. */
  time: number;
  /** An earlier version of the app has sent it, for the same choice, but perhaps for another change: only its user can tell. */
  isUnclear: boolean;
}

/** The same request of an earlier change, however long ago, if its answer never came. */
export const findEarlierRequest = async (
  key: string,
  place: PlannedRequest,
): Promise<EarlierRequest | undefined> => {
  await pendingChangeStore.read();
  const tries = readPendingRequests(key);
  const earlier =
    tries.find((one) => isSameRequest(one, place)) ??
    tries.find((one) => !isKnownKind(one.what) && isSameRequest({ ...one, what: place.what }, place));
  if (!earlier) return undefined;
  const { id, since, time } = earlier;
  const aftermath = aftermathOf(tries, earlier);
  const isUnclear = !isKnownKind(earlier.what);
  return {
    ...aftermath,
    isOld: aftermath.isOld || isUnclear,
    isUnclear,
    sent: { id, since, isFollowed: aftermath.followedBy !== 'nothing' },
    time,
  };
};

/** Whether nobody has found out yet what became of a request. */
export const isRequestUnresolved = (id: string): boolean => keys.has(id);

/**
 * For a request that is found only after its change has ended as "unknown". It is forgotten, so that the same once more is sent as
 * a new one, and the caller tells its user. Gives nothing where there is nothing to tell: the same thing is being changed just now,
 * here or in another tab, which will find the request by itself; or another tab has told of it already.
 */
export const resolvePendingRequest = async (
  id: string,
): Promise<Pick<SentRequest, 'isFollowed'> | undefined> => {
  const key = keys.get(id);
  if (key === undefined || isBusy(thingOf(key))) return undefined;
  const letGo = await acquireTabLock(key);
  if (!letGo) return undefined;
  try {
    await pendingChangeStore.read();
    if (isBusy(thingOf(key))) return undefined;
    const tries = readPendingRequests(key);
    const settled = tries.find((one) => one.id === id);
    if (!settled) {
      keys.delete(id);
      return undefined;
    }
    await removePendingRequest(key, id);
    return { isFollowed: aftermathOf(tries, settled).followedBy !== 'nothing' };
  } finally {
    await letGo();
  }
};
