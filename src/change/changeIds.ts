import { now } from '@/network/clock/now';
import { parseStored } from '@/network/store/json';
import { runStore } from '@/platform/runStore';
import type { Sent } from './findSent';

/** Milliseconds for which a request can still be on its way. Until then, the next try is the same change to the servers. */
const longestWay = 10 * 60_000;
/** Of each kind of change. */
const mostKept = 5;

interface Try extends Sent {
  chosen: string;
  /** When it was sent last; 0 once something else was chosen after it. */
  time: number;
}

/** Under which key a try was kept, by its id. */
const keys = new Map<string, string>();

const storedAs = (key: string) => `change/${key}`;
const triesOf = (key: string): Try[] => {
  const stored = parseStored<unknown>(runStore.get(storedAs(key)));
  return Array.isArray(stored) ? stored : [];
};
const keep = (key: string, tries: readonly Try[]) =>
  tries.length
    ? runStore.set(storedAs(key), JSON.stringify(tries.slice(-mostKept)))
    : runStore.remove(storedAs(key));

/**
 * The earlier try whose answer never came, however long ago. `isOver`: it does nothing any more that it hasn't done, so what was
 * not done is a change of its own. Servers that have booked its id would take that for done.
 */
export const keptTry = (key: string, chosen: string): { sent: Sent; isOver: boolean } | undefined => {
  const earlier = triesOf(key).find((one) => one.chosen === chosen);
  return (
    earlier && {
      sent: { id: earlier.id, since: earlier.since },
      isOver: now() - earlier.time >= longestWay,
    }
  );
};

/** Kept before it is sent: an answer can be lost together with the page. */
export const keepTry = (key: string, { id, since }: Sent, chosen: string) => {
  keys.set(id, key);
  keep(key, [
    ...triesOf(key)
      .filter((one) => one.chosen !== chosen)
      .map((one) => ({ ...one, time: 0 })),
    { id, since, chosen, time: now() },
  ]);
};

export const forgetTry = (key: string, id: string) => {
  keys.delete(id);
  keep(
    key,
    triesOf(key).filter((one) => one.id !== id),
  );
};

/** One that was found after its change had ended, of which its user has been told: the same once more is meant anew. */
export const settleTry = (id: string) => {
  const key = keys.get(id);
  if (key !== undefined) forgetTry(key, id);
};
