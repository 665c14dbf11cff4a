/**
 * Keeps values in memory under string keys and synchronously calls a key's listeners on each
 * `setValue`, even if the value is unchanged. Subscribing delivers nothing by itself; the current
 * value comes from `getValue`.
 */
type Listener = (value: unknown) => void;

const allStates = new Map<string, unknown>();
const subscribeCbs = new Map<string, Listener[]>();

/** Values that several hooks share while the app runs. */
export const StateStorage = {
  getValue: (key: string): unknown => allStates.get(key),
  setValue: (key: string, value: unknown) => {
    allStates.set(key, value);
    StateStorage.trigger(key);
  },
  trigger: (key: string) => {
    for (const listener of subscribeCbs.get(key) ?? []) listener(allStates.get(key));
  },
  subscribe: (key: string, listener?: Listener) => {
    if (listener) subscribeCbs.set(key, [...(subscribeCbs.get(key) ?? []), listener]);
    return () => {
      const listeners = subscribeCbs.get(key) ?? [];
      const index = listener ? listeners.indexOf(listener) : -1;
      // Replaces the array instead of changing it, so a `trigger` still looping over the old one
      // skips no listener.
      if (index >= 0) subscribeCbs.set(key, listeners.toSpliced(index, 1));
    };
  },
};
