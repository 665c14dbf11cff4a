import { readKeptList, writeKeptList } from './keptList';

/** How many beginnings are kept for each thing. Changes that are refused never take theirs away again. */
const mostKept = 30;

type Beginning = readonly [id: string, state: string];

const storedAs = (thing: string) => `change/begunWith/${thing}`;
const beginningsOf = (thing: string) => readKeptList<Beginning>(storedAs(thing));
const keep = (thing: string, beginnings: readonly Beginning[]) =>
  writeKeptList(storedAs(thing), beginnings, mostKept);
const others = (thing: string, id: string) => beginningsOf(thing).filter(([known]) => known !== id);

/**
 * The figure that a request was to change, as it was before: a lost answer is found out by comparing with it. It is kept, as another
 * tab, or an app that was started again, would compare with the figure after the change, see no difference, and send it once more.
 */
export const begunWith = (thing: string, id: string): string | undefined =>
  beginningsOf(thing).find(([known]) => known === id)?.[1];
/** Comes before the request, which waits until this is written. */
export const keepBeginning = (thing: string, id: string, state: string): Promise<void> =>
  keep(thing, [...others(thing, id), [id, state]]);
export const forgetBeginning = (thing: string, id: string): Promise<void> => keep(thing, others(thing, id));
