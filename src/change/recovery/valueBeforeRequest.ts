import { readStoredList, writeStoredList } from './storedList';

/** Maximum number of values per lock key. Rejected changes leave theirs behind. */
const maxStored = 30;

type Entry = readonly [id: string, state: string];

const storageKeyOf = (lockKey: string) => `change/begunWith/${lockKey}`;
const entriesOf = (lockKey: string) => readStoredList<Entry>(storageKeyOf(lockKey));
const save = (lockKey: string, entries: readonly Entry[]) =>
  writeStoredList(storageKeyOf(lockKey), entries, maxStored);
const others = (lockKey: string, id: string) => entriesOf(lockKey).filter(([known]) => known !== id);

/**
 * The value that a request changes, as it was before. After a lost response, the current value is compared with it. It is stored
 * for other tabs and after a restart: the value may have changed by then, and comparing with that would send the request twice.
 */
export const valueBeforeRequest = (lockKey: string, id: string): string | undefined =>
  entriesOf(lockKey).find(([known]) => known === id)?.[1];
/** Await this before sending. */
export const saveValueBefore = (lockKey: string, id: string, state: string): Promise<void> =>
  save(lockKey, [...others(lockKey, id), [id, state]]);
/** Call this once the outcome is known. */
export const removeValueBefore = (lockKey: string, id: string): Promise<void> =>
  save(lockKey, others(lockKey, id));
