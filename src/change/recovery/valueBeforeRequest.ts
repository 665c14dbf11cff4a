import { readStoredList, writeStoredList } from './storedList';

/** How many beginnings are kept for each thing. Changes that are refused never take theirs away again. */
const maxStored = 30;

type Beginning = readonly [id: string, state: string];

const storedAs = (lockKey: string) => `change/begunWith/${lockKey}`;
const beginningsOf = (lockKey: string) => readStoredList<Beginning>(storedAs(lockKey));
const keep = (lockKey: string, beginnings: readonly Beginning[]) =>
  writeStoredList(storedAs(lockKey), beginnings, maxStored);
const others = (lockKey: string, id: string) => beginningsOf(lockKey).filter(([known]) => known !== id);

/**
 * The figure that a request was to change, as it was before: a lost answer is found out by comparing with it. It is kept, as another
 * tab, or an app that was started again, would compare with the figure after the change, see no difference, and send it once more.
 */
export const valueBeforeRequest = (lockKey: string, id: string): string | undefined =>
  beginningsOf(lockKey).find(([known]) => known === id)?.[1];
/** Comes before the request, which waits until this is written. */
export const saveValueBefore = (lockKey: string, id: string, state: string): Promise<void> =>
  keep(lockKey, [...others(lockKey, id), [id, state]]);
export const removeValueBefore = (lockKey: string, id: string): Promise<void> =>
  keep(lockKey, others(lockKey, id));
