import { keyValueStore } from '@/platform/store/keyValueStore';
import { parseStored } from './json';

const listeners = new Set<(key: string) => void>();

/** Writes a value and informs the listeners. Ignores errors, such as a full storage: the value is lost then. */
const change = (key: string, write: () => void) => {
  try {
    write();
  } catch {
    return;
  }
  for (const listener of listeners) listener(key);
};

/** Synchronous storage for small values. Never throws. */
export const StorageUtils = {
  getString: (key: string): string | undefined => keyValueStore.get(key),
  setString: (key: string, text: string) => change(key, () => keyValueStore.set(key, text)),

  getBoolean: (key: string): boolean | undefined => {
    const text = keyValueStore.get(key);
    return text === undefined ? undefined : text === 'true';
  },
  setBoolean: (key: string, flag: boolean) => StorageUtils.setString(key, String(flag)),

  getObject: <T>(key: string): T | undefined => parseStored<T>(keyValueStore.get(key)),
  setObject: (key: string, value: unknown) =>
    change(key, () => {
      const text = JSON.stringify(value);
      // `undefined` can't be stored. The last value stays.
      if (text !== undefined) keyValueStore.set(key, text);
    }),

  remove: (key: string) => change(key, () => keyValueStore.remove(key)),
  getAllKeys: (): string[] => keyValueStore.keys(),

  /** Calls the listener with the key after each change. */
  addEventListener: (listener: (key: string) => void) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  },
};
