import { now } from '@/network/clock/now';
import { maxPendingTime } from './pendingChangeStore';
import { readStoredList, writeStoredList } from './storedList';

/** `id` is that of the request, `time` is when the value was saved. */
type Entry = readonly [id: string, value: string, time: number];

const storageKeyOf = (lockKey: string) => `begunWith/${lockKey}`;
/** Values last as long as pending requests. Many are never removed, such as those of failed requests. */
const entriesOf = (lockKey: string) =>
  readStoredList<Entry>(storageKeyOf(lockKey)).filter(([, , time]) => now() - time < maxPendingTime);
const save = (lockKey: string, entries: readonly Entry[]) => writeStoredList(storageKeyOf(lockKey), entries);
const others = (lockKey: string, id: string) => entriesOf(lockKey).filter(([known]) => known !== id);

/**
 * Returns the text that was saved before a request was sent: the previous value of what it changes, or the sent amount. After a
 * lost response, recovery compares the server's records with it, also in other tabs and after a restart.
 */
export const valueBeforeRequest = (lockKey: string, id: string): string | undefined =>
  entriesOf(lockKey).find(([known]) => known === id)?.[1];
/** Await this before sending. `id`: id of the request, the same for its retries. */
export const saveValueBefore = (lockKey: string, id: string, value: string): Promise<void> =>
  save(lockKey, [...others(lockKey, id), [id, value, now()]]);
/** For use after a successful response. Optional, as values expire. */
export const removeValueBefore = (lockKey: string, id: string): Promise<void> =>
  save(lockKey, others(lockKey, id));
