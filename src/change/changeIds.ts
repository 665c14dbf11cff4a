import { now } from '@/network/clock/now';
import { parseStored } from '@/network/store/json';
import type { Sent } from './findSent';
import { keptChanges } from './keptChanges';

/** Milliseconds for which a request can still be on its way. Until then, the next try is the same change to the servers. */
const longestWay = 10 * 60_000;
/** Of each kind of change. */
const mostKept = 5;

interface Try extends Sent {
  chosen: string;
  /** Which request of its change it was. */
  step: string;
  /** When it was sent last; 0 once something else was chosen after it. */
  time: number;
}

/** Under which key a try was kept, by its id. */
const keys = new Map<string, string>();

const storedAs = (key: string) => `change/${key}`;
const triesOf = (key: string): Try[] => {
  const stored = parseStored<unknown>(keptChanges.get(storedAs(key)));
  return Array.isArray(stored) ? stored : [];
};
const keep = (key: string, tries: readonly Try[]) =>
  keptChanges.set(storedAs(key), tries.length ? JSON.stringify(tries.slice(-mostKept)) : undefined);

/** Whether any request of the same change is without an answer. */
export const isTryKept = async (key: string, chosen: string): Promise<boolean> => {
  await keptChanges.read();
  return triesOf(key).some((one) => one.chosen === chosen);
};

/**
 * The earlier try whose answer never came, however long ago. `isOver`: it does nothing any more that it hasn't done, so what was
 * not done is a change of its own. Servers that have booked its id would take that for done.
 */
export const keptTry = async (
  key: string,
  { chosen, step }: Pick<Try, 'chosen' | 'step'>,
): Promise<{ sent: Sent; isOver: boolean } | undefined> => {
  await keptChanges.read();
  const earlier = triesOf(key).find((one) => one.chosen === chosen && one.step === step);
  return (
    earlier && {
      sent: { id: earlier.id, since: earlier.since },
      isOver: now() - earlier.time >= longestWay,
    }
  );
};

/** Kept before it is sent, which waits for the end of this: an answer can be lost together with the page. */
export const keepTry = (
  key: string,
  { id, since }: Sent,
  { chosen, step }: Pick<Try, 'chosen' | 'step'>,
): Promise<void> => {
  keys.set(id, key);
  return keep(key, [
    ...triesOf(key)
      .filter((one) => one.chosen !== chosen || one.step !== step)
      .map((one) => (one.chosen === chosen ? one : { ...one, time: 0 })),
    { id, since, chosen, step, time: now() },
  ]);
};

export const forgetTry = (key: string, id: string): Promise<void> => {
  keys.delete(id);
  return keep(
    key,
    triesOf(key).filter((one) => one.id !== id),
  );
};

/** One that was found after its change had ended, of which its user has been told: the same once more is meant anew. */
export const settleTry = async (id: string): Promise<void> => {
  const key = keys.get(id);
  if (key === undefined) return;
  await keptChanges.read();
  await forgetTry(key, id);
};
