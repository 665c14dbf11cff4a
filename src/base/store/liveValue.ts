import { useSyncExternalStore } from 'react';

/**
 * A value of one file that views follow, for what is too small or too quick for the store. Its hook needs a name of its
 * own, by which the linter knows it for one: `export const useProgress = progress.use`.
 */
export const createLiveValue = <T>(initial: T) => {
  let value = initial;
  const listeners = new Set<() => void>();
  const get = () => value;
  const subscribe = (listener: () => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };
  return {
    get,
    set: (next: T) => {
      value = next;
      for (const listener of listeners) listener();
    },
    use: () => useSyncExternalStore(subscribe, get, get),
  };
};
