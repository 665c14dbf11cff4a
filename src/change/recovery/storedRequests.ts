import { Subject } from 'rxjs';
import type { SentRequest } from './findCreatedRecord';
import type { What } from './provenBy';
import { readStoredList, writeStoredList } from './storedList';

/** How many tries are kept for each thing that can be changed. */
const maxStored = 12;

/** What a user wants, by which the next tap is known as the same. */
export interface ChangeIntent {
  /** The kind of the change. */
  what: What;
  /** The mark of what was chosen. */
  chosen: string;
}

/** Which request of a change it is. */
export interface PlannedRequest extends ChangeIntent {
  step: string;
}

/**
 * A request that was sent, or is about to be, and has no answer yet. Later versions of the app read what this one has stored, so
 * these fields keep their names.
 */
export interface PendingRequest extends PlannedRequest, Pick<SentRequest, 'id' | 'since'> {
  /** When it was sent last. */
  time: number;
  /** Another change of the same thing was accepted after it, */
  isPast?: boolean;
  /** and one of those was of the same kind. */
  isReplaced?: boolean;
}

/** Tells of each try that is kept, or no longer. */
export const pendingRequestsChange$ = new Subject<void>();

const storedAs = (key: string) => `change/${key}`;

/** In the order in which they were sent. */
export const readPendingRequests = (key: string) => readStoredList<PendingRequest>(storedAs(key));

export const writePendingRequests = async (key: string, tries: readonly PendingRequest[]): Promise<void> => {
  await writeStoredList(storedAs(key), tries, maxStored);
  pendingRequestsChange$.next();
};

export const isSameIntent = (one: ChangeIntent, other: ChangeIntent): boolean =>
  one.what === other.what && one.chosen === other.chosen;

export const isSameRequest = (one: PlannedRequest, other: PlannedRequest): boolean =>
  isSameIntent(one, other) && one.step === other.step;
