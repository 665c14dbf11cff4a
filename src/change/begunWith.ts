import { parseStored } from '@/network/store/json';
import { keptChanges } from './keptChanges';

/** Of each thing: others can follow a change whose answer was lost, and those that are refused stay here, too. */
const mostKept = 30;

type Beginning = readonly [id: string, state: string];

const storedAs = (thing: string) => `change/begunWith/${thing}`;
const beginningsOf = (thing: string): readonly Beginning[] => {
  const stored = parseStored<unknown>(keptChanges.get(storedAs(thing)));
  return Array.isArray(stored) ? stored : [];
};
const keep = (thing: string, beginnings: readonly Beginning[]) =>
  keptChanges.set(
    storedAs(thing),
    beginnings.length ? JSON.stringify(beginnings.slice(-mostKept)) : undefined,
  );
const others = (thing: string, id: string) => beginningsOf(thing).filter(([known]) => known !== id);

/**
 * What a request about a thing began with. Another tab, or an app that has been started again, would take what has come of it for
 * the beginning, and send it once more.
 */
export const begunWith = (thing: string, id: string): string | undefined =>
  beginningsOf(thing).find(([known]) => known === id)?.[1];
/** The request waits for the end of this. */
export const keepBeginning = (thing: string, id: string, state: string): Promise<void> =>
  keep(thing, [...others(thing, id), [id, state]]);
export const forgetBeginning = (thing: string, id: string): Promise<void> => keep(thing, others(thing, id));
