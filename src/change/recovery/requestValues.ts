import { now } from '@/network/clock/now';
import { maxPendingTime } from './pendingChangeStore';
import { readStoredList, writeStoredList } from './storedList';

// Stores a value on the device together with the id of a request, before the request is sent. If the response is lost, the search for
// its result and retries of the request read this value again. Examples are the balance before a transfer, which shows whether the
// transfer has arrived, and a number that a retry must repeat. `lockKey` is that of the change that sends the request.

/** `id` is that of the request, `time` is when the value was saved. */
type Entry = readonly [id: string, value: string, time: number];

const storageKeyOf = (lockKey: string) => `begunWith/${lockKey}`;
/** Values last as long as pending requests. Many are never removed, such as those of failed requests. */
const entriesOf = (lockKey: string) =>
  readStoredList<Entry>(storageKeyOf(lockKey)).filter(([, , time]) => now() - time < maxPendingTime);
const save = (lockKey: string, entries: readonly Entry[]) => writeStoredList(storageKeyOf(lockKey), entries);
const others = (lockKey: string, id: string) => entriesOf(lockKey).filter(([known]) => known !== id);

/** Returns the value that was saved for a request, also in other tabs and after a restart. Undefined if there is none. */
export const readRequestValue = (lockKey: string, id: string): string | undefined =>
  entriesOf(lockKey).find(([known]) => known === id)?.[1];
/** Await this before sending. `id`: id of the request, the same for its retries. */
export const saveRequestValue = (lockKey: string, id: string, value: string): Promise<void> =>
  save(lockKey, [...others(lockKey, id), [id, value, now()]]);
/** For use after a successful response. Optional, as values expire. */
export const removeRequestValue = (lockKey: string, id: string): Promise<void> =>
  save(lockKey, others(lockKey, id));
