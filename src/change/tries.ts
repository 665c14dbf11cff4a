import { Subject } from 'rxjs';
import { now } from '@/network/clock/now';
import { md5Encrypt } from '@/network/crypto/md5';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { holdTabsOff } from '@/platform/tabs';
import { isBusy } from './busy';
import type { Sent } from './findSent';
import { keptChanges } from './keptChanges';

/** Milliseconds for which a request can still be on its way. Until then, the next try is the same change to the servers. */
export const longestWay = 10 * 60_000;
/** Of each thing. */
const mostKept = 12;

/** Which request of which change it was. */
interface Place {
  what: string;
  /** The mark of the wish. */
  chosen: string;
  step: string;
}

interface Try extends Sent, Place {
  /** When it was sent last. */
  time: number;
  /** Another change of the same thing was accepted after it: what it did may be undone since. */
  isPast?: boolean;
  /** That was one of its own kind. */
  isReplaced?: boolean;
}

/** Under which key a try was kept, by its id. */
const keys = new Map<string, string>();

/** Tells of each try that is kept, or no longer. */
export const triesChange$ = new Subject<void>();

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

const storedAs = (key: string) => `change/${key}`;
const triesOf = (key: string): Try[] => {
  const stored = parseStored<unknown>(keptChanges.get(storedAs(key)));
  return Array.isArray(stored) ? stored : [];
};
const keep = async (key: string, tries: readonly Try[]) => {
  await keptChanges.set(storedAs(key), tries.length ? JSON.stringify(tries.slice(-mostKept)) : undefined);
  triesChange$.next();
};

const isSameChange = (one: Place, { what, chosen }: Omit<Place, 'step'>) =>
  one.what === what && one.chosen === chosen;
const isSamePlace = (one: Place, place: Place) => isSameChange(one, place) && one.step === place.step;
/** Other changes of the same thing that came after one, and are without an answer. What was refused has changed nothing. */
const sentAfter = (tries: readonly Try[], earlier: Try) =>
  tries.slice(tries.indexOf(earlier)).filter((one) => !isSameChange(one, earlier));

/** The marks of all wishes of which a request is without an answer, and when it was sent last. */
export const keptMarks = async (key: string): Promise<ReadonlyMap<string, number>> => {
  await keptChanges.read();
  return new Map(triesOf(key).map(({ chosen, time }) => [chosen, time]));
};

/** Whether any request of the same change is without an answer. */
export const isTryKept = async (key: string, change: Omit<Place, 'step'>): Promise<boolean> => {
  await keptChanges.read();
  return triesOf(key).some((one) => isSameChange(one, change));
};

/**
 * The earlier try whose answer never came, however long ago. `isOver`: the same once more is a change of its own, as another of
 * its kind came after it, or too much time has passed. Servers that have booked its id would take that for done. `mayArrive`: it
 * can still be on its way all the same.
 *
 * What `leavesRecord` stands whatever comes after it: without a record it hasn't arrived yet, and the same once more is still it.
 */
export const keptTry = async (
  key: string,
  place: Place,
  leavesRecord = false,
): Promise<
  { sent: Sent; isOver: boolean; mayArrive: boolean; isPast: boolean; time: number } | undefined
> => {
  await keptChanges.read();
  const tries = triesOf(key);
  const earlier = tries.find((one) => isSamePlace(one, place));
  if (!earlier) return undefined;
  const mayArrive = now() - earlier.time < longestWay;
  const isPast = earlier.isPast === true;
  const later = sentAfter(tries, earlier);
  const isFollowed = !leavesRecord && (isPast || later.length > 0);
  const isReplaced =
    isFollowed && (earlier.isReplaced === true || later.some(({ what }) => what === place.what));
  return {
    sent: { id: earlier.id, since: earlier.since, isFollowed },
    isOver: isReplaced || !mayArrive,
    mayArrive,
    isPast,
    time: earlier.time,
  };
};

/** Kept before it is sent, which waits for the end of this: an answer can be lost together with the page. */
export const keepTry = (key: string, { id, since }: Sent, place: Place, time = now()): Promise<void> => {
  keys.set(id, key);
  return keep(key, [
    ...triesOf(key).filter((one) => !isSamePlace(one, place)),
    { id, since, ...place, time },
  ]);
};

export const forgetTry = (key: string, id: string): Promise<void> => {
  keys.delete(id);
  return keep(
    key,
    triesOf(key).filter((one) => one.id !== id),
  );
};

/** One that was accepted just now: whatever else the same thing still waits for came before it. */
export const acceptTry = (key: string, id: string, place: Place): Promise<void> => {
  keys.delete(id);
  return keep(
    key,
    triesOf(key)
      .filter((one) => one.id !== id)
      .map((one) =>
        isSameChange(one, place)
          ? one
          : { ...one, isPast: true, isReplaced: one.isReplaced || one.what === place.what },
      ),
  );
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
    const tries = triesOf(key);
    const settled = tries.find((one) => one.id === id);
    if (!settled) {
      keys.delete(id);
      return undefined;
    }
    await forgetTry(key, id);
    return { isFollowed: settled.isPast === true || sentAfter(tries, settled).length > 0 };
  } finally {
    await letGo();
  }
};
