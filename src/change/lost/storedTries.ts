import { Subject } from 'rxjs';
import type { Sent } from './findSent';
import { readKeptList, writeKeptList } from './keptList';
import type { What } from './provenBy';

/** How many tries are kept for each thing that can be changed. */
const mostKept = 12;

/** What a user wants, by which the next tap is known as the same. */
export interface Wish {
  /** The kind of the change. */
  what: What;
  /** The mark of what was chosen. */
  chosen: string;
}

/** Which request of a change it is. */
export interface Place extends Wish {
  step: string;
}

/**
 * A request that was sent, or is about to be, and has no answer yet. Later versions of the app read what this one has stored, so
 * these fields keep their names.
 */
export interface Try extends Place, Pick<Sent, 'id' | 'since'> {
  /** When it was sent last. */
  time: number;
  /** Another change of the same thing was accepted after it, */
  isPast?: boolean;
  /** and one of those was of the same kind. */
  isReplaced?: boolean;
}

/** Tells of each try that is kept, or no longer. */
export const triesChange$ = new Subject<void>();

const storedAs = (key: string) => `change/${key}`;

/** In the order in which they were sent. */
export const readTries = (key: string) => readKeptList<Try>(storedAs(key));

export const writeTries = async (key: string, tries: readonly Try[]): Promise<void> => {
  await writeKeptList(storedAs(key), tries, mostKept);
  triesChange$.next();
};

export const isSameWish = (one: Wish, other: Wish): boolean =>
  one.what === other.what && one.chosen === other.chosen;

export const isSamePlace = (one: Place, other: Place): boolean =>
  isSameWish(one, other) && one.step === other.step;
