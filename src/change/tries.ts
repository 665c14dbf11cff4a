import { firstValueFrom } from 'rxjs';
import { now } from '@/network/clock/now';
import { md5Encrypt } from '@/network/crypto/md5';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { holdTabsOff } from '@/platform/connection/tabs';
import { isBusy } from './busy';
import type { Aftermath } from './fateOf';
import type { Sent } from './findSent';
import { keptChanges } from './keptChanges';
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
export const longestWay = 10 * 60_000;

/** By what the next tap is known as the same wish, in whichever order its parts are named. */
export const markOf = (wish: unknown): string =>
  md5Encrypt(
    JSON.stringify(wish, (_, part: unknown) =>
      isRecord(part) && !Array.isArray(part)
        ? Object.fromEntries(Object.entries(part).toSorted(([one], [other]) => (one < other ? -1 : 1)))
        : part,
    ) ?? '',
  );

/** The tries of one thing by one user: the next one may wish for the same. */
export const triesKey = (thing: string, userId = '') => `${thing}/${userId}`;
/** Ids of users hold no slash. */
const thingOf = (key: string) => key.slice(0, key.lastIndexOf('/'));

/** The key of whoever is signed in now. */
export const ownTriesKey = async (thing: string): Promise<string> =>
  triesKey(thing, await firstValueFrom(getTradeDependencyInstance().getUserId()));

/** Under which key a try was kept, by its id. */
const keys = new Map<string, string>();

/** Kept before it is sent, which waits for the end of this: an answer can be lost together with the page. */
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

/** One that was accepted just now: whatever else the same thing still waits for came before it. */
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

/** The marks of all wishes of which a request is without an answer, and when it was sent last. */
export const keptMarks = async (key: string): Promise<ReadonlyMap<string, number>> => {
  await keptChanges.read();
  return new Map(readTries(key).map(({ chosen, time }) => [chosen, time]));
};

/** Whether any request for the same is without an answer. */
export const isTryKept = async (key: string, wish: Wish): Promise<boolean> => {
  await keptChanges.read();
  return readTries(key).some((one) => isSameWish(one, wish));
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
}

/** The same request of an earlier change, however long ago, if its answer never came. */
export const findEarlierTry = async (key: string, place: Place): Promise<EarlierTry | undefined> => {
  await keptChanges.read();
  const tries = readTries(key);
  const earlier = tries.find((one) => isSamePlace(one, place));
  if (!earlier) return undefined;
  const { id, since, time } = earlier;
  const aftermath = aftermathOf(tries, earlier);
  return { ...aftermath, sent: { id, since, isFollowed: aftermath.followedBy !== 'nothing' }, time };
};

/** Whether nobody has found out yet what became of a request. */
export const isUnsettled = (id: string): boolean => keys.has(id);

/**
 * One that was found after its change had ended, of which its user is told: the same once more is meant anew. Gives nothing where
 * that isn't so. While the same thing is being changed, here or in another tab, that may be the second try, which must still find
 * the first one; and what another tab has finished was told there.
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
