import { useSyncExternalStore } from 'react';

/**
 * A value outside of the store that components can subscribe to, for local or frequently changing state. Export its hook under a
 * name that starts with "use", so that lint rules recognize it: `export const useProgress = progress.use`.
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
