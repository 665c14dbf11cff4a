import { firstValueFrom } from 'rxjs';
import { isBusy } from '@/change/busy';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { md5Encrypt } from '@/network/crypto/md5';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { holdTabsOff } from '@/platform/connection/tabs';
import type { Aftermath } from './fateOf';
import type { Sent } from './findSent';
import { keptChanges } from './keptChanges';
import { isKnownKind } from './provenBy';
import {
  isSamePlace,
  isSameWish,
  type Place,
  readTries,
  type Try,
  type Wish,
  writeTries,
} from './storedTries';

/** Milliseconds for which a request can still be on its way. */
export const longestWay = 10 * minute;

/** By what the next tap is known as the same wish, in whichever order its parts are named. */
export const markOf = (wish: unknown): string =>
  md5Encrypt(
    JSON.stringify(wish, (_, part: unknown) =>
      isRecord(part) && !Array.isArray(part)
        ? Object.fromEntries(Object.entries(part).toSorted(([one], [other]) => (one < other ? -1 : 1)))
        : part,
    ) ?? '',
  );

/** Under which the tries of one thing by one user are kept. */
export const triesKey = (thing: string, userId = '') => `${thing}/${userId}`;
/** Ids of users hold no slash. */
const thingOf = (key: string) => key.slice(0, key.lastIndexOf('/'));

/** The key of whoever is signed in now. */
export const ownTriesKey = async (thing: string): Promise<string> =>
  triesKey(thing, await firstValueFrom(getTradeDependencyInstance().getUserId()));

/** Under which key a try was kept, by its id. */
const keys = new Map<string, string>();

/** Comes before the request, which waits until this is written: the page can be closed before the answer is there. */
export const keepTry = (key: string, { id, since }: Sent, place: Place, time = now()): Promise<void> => {
  keys.set(id, key);
  const others = readTries(key).filter((one) => !isSamePlace(one, place));
  return writeTries(key, [...others, { id, since, ...place, time }]);
};

export const forgetTry = (key: string, id: string): Promise<void> => {
  keys.delete(id);
  return writeTries(
    key,
    readTries(key).filter((one) => one.id !== id),
  );
};

/** Notes that a request was accepted. All others about the same thing that still have no answer were sent before it. */
export const acceptTry = (key: string, id: string, wish: Wish): Promise<void> => {
  keys.delete(id);
  const others = readTries(key).filter((one) => one.id !== id);
  return writeTries(
    key,
    others.map((one) =>
      isSameWish(one, wish)
        ? one
        : { ...one, isPast: true, isReplaced: one.isReplaced || one.what === wish.what },
    ),
  );
};

/** The marks of all wishes of which a request is without an answer, and when it was sent last. `kind`: how their names begin. */
export const keptMarks = async (key: string, kind = ''): Promise<ReadonlyMap<string, number>> => {
  await keptChanges.read();
  const tries = readTries(key).filter(({ what }) => what.startsWith(kind));
  return new Map(tries.map(({ chosen, time }) => [chosen, time]));
};

/** Whether any request for the same is without an answer. */
export const isTryKept = async (key: string, wish: Wish): Promise<boolean> => {
  await keptChanges.read();
  return readTries(key).some((one) => isSameWish(one, wish));
};

/** Other wishes of the same kind that may still arrive. */
export const findRivals = async (key: string, wish: Wish): Promise<Try[]> => {
  await keptChanges.read();
  return readTries(key).filter(
    (one) => one.what === wish.what && one.chosen !== wish.chosen && now() - one.time < longestWay,
  );
};

/** What has happened since a try was sent. */
const aftermathOf = (tries: readonly Try[], one: Try): Aftermath => {
  const unanswered = tries.slice(tries.indexOf(one)).filter((other) => !isSameWish(other, one));
  const follower = unanswered.length > 0 ? 'unanswered' : 'nothing';
  return {
    isOld: now() - one.time >= longestWay,
    followedBy: one.isPast ? 'accepted' : follower,
    isReplaced: one.isReplaced === true || unanswered.some(({ what }) => what === one.what),
  };
};

export interface EarlierTry extends Aftermath {
  sent: Sent;
  /** When it was sent last. */
  time: number;
  /** An earlier version of the app has sent it, for the same choice, but perhaps for another change: only its user can tell. */
  isUnclear: boolean;
}

/** The same request of an earlier change, however long ago, if its answer never came. */
export const findEarlierTry = async (key: string, place: Place): Promise<EarlierTry | undefined> => {
  await keptChanges.read();
  const tries = readTries(key);
  const earlier =
    tries.find((one) => isSamePlace(one, place)) ??
    tries.find((one) => !isKnownKind(one.what) && isSamePlace({ ...one, what: place.what }, place));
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
export const isUnsettled = (id: string): boolean => keys.has(id);

/**
 * For a request that is found only after its change has ended as "unknown". It is forgotten, so that the same once more is sent as
 * a new one, and the caller tells its user. Gives nothing where there is nothing to tell: the same thing is being changed just now,
 * here or in another tab, which will find the request by itself; or another tab has told of it already.
 */
export const settleTry = async (id: string): Promise<Pick<Sent, 'isFollowed'> | undefined> => {
  const key = keys.get(id);
  if (key === undefined || isBusy(thingOf(key))) return undefined;
  const letGo = await holdTabsOff(key);
  if (!letGo) return undefined;
  try {
    await keptChanges.read();
    if (isBusy(thingOf(key))) return undefined;
    const tries = readTries(key);
    const settled = tries.find((one) => one.id === id);
    if (!settled) {
      keys.delete(id);
      return undefined;
    }
    await forgetTry(key, id);
    return { isFollowed: aftermathOf(tries, settled).followedBy !== 'nothing' };
  } finally {
    await letGo();
  }
};
