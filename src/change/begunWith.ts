import { keptChanges } from './keptChanges';

const storedAs = (thing: string) => `change/begunWith/${thing}`;

/**
 * What the last request about a thing began with, behind that request's id. Another tab, or an app that has been started again,
 * would take what has come of it for the beginning, and send it once more.
 */
export const begunWith = (thing: string, id: string): string | undefined => {
  const [known, ...state] = keptChanges.get(storedAs(thing))?.split(' ') ?? [];
  return known === id ? state.join(' ') : undefined;
};
/** The request waits for the end of this. */
export const keepBeginning = (thing: string, id: string, state: string): Promise<void> =>
  keptChanges.set(storedAs(thing), `${id} ${state}`);
export const forgetBeginning = (thing: string): Promise<void> => keptChanges.set(storedAs(thing), undefined);
