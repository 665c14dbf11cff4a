import { now } from '@/network/clock/now';
import { runStore } from '@/platform/runStore';

/** How long the id of a change without an answer is kept: the next try then is the same change to the servers. */
const lifetime = 10 * 60_000;
const storedAs = (key: string) => `change/${key}`;

/** The id of an earlier try whose answer never came. Another choice is another change. */
export const keptId = (key: string, chosen: string): string | undefined => {
  const [id, time, earlier] = runStore.get(storedAs(key))?.split(' ') ?? [];
  return id && earlier === chosen && now() - Number(time) < lifetime ? id : undefined;
};

/** Kept before it is sent: an answer can be lost together with the page. */
export const keepId = (key: string, id: string, chosen: string) =>
  runStore.set(storedAs(key), `${id} ${now()} ${chosen}`);

export const forgetId = (key: string) => {
  runStore.remove(storedAs(key));
};
