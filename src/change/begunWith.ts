import { runStore } from '@/platform/runStore';

const storedAs = (thing: string) => `change/begunWith/${thing}`;

/**
 * What the last request about a thing began with, behind that request's id. An app that has been started again would take what
 * has come of it for the beginning, and send it once more.
 */
export const begunWith = (thing: string, id: string): string | undefined => {
  const [known, ...state] = runStore.get(storedAs(thing))?.split(' ') ?? [];
  return known === id ? state.join(' ') : undefined;
};
export const keepBeginning = (thing: string, id: string, state: string) =>
  runStore.set(storedAs(thing), `${id} ${state}`);
export const forgetBeginning = (thing: string) => runStore.remove(storedAs(thing));
