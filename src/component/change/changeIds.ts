import { now } from '@/network/clock/now';
import { runStore } from '@/platform/runStore';
import type { Sent } from './findSent';

/** How long a change without an answer is kept: the next try then is the same change to the servers. */
const lifetime = 10 * 60_000;
const storedAs = (key: string) => `change/${key}`;

/** The earlier try whose answer never came. Another choice is another change. */
export const keptTry = (key: string, chosen: string): Sent | undefined => {
  const [id, time, earlier, since] = runStore.get(storedAs(key))?.split(' ') ?? [];
  return id && earlier === chosen && now() - Number(time) < lifetime
    ? { id, since: Number(since) }
    : undefined;
};

/** Kept before it is sent: an answer can be lost together with the page. */
export const keepTry = (key: string, { id, since }: Sent, chosen: string) =>
  runStore.set(storedAs(key), `${id} ${now()} ${chosen} ${since}`);

export const forgetTry = (key: string) => {
  runStore.remove(storedAs(key));
};
