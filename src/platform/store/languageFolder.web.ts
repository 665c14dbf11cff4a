import { keyValueStore } from './keyValueStore';

const prefix = 'languages/';

/** Languages that the user has added. */
export const languageFolder = {
  /** Others can change the storage of a shared browser. */
  isProtected: false,
  read: async (locale: string): Promise<string | undefined> => keyValueStore.get(prefix + locale),
  write: async (locale: string, text: string) => keyValueStore.set(prefix + locale, text),
  clear: async () => {
    for (const key of keyValueStore.keys()) if (key.startsWith(prefix)) keyValueStore.remove(key);
  },
  list: async (): Promise<string[]> =>
    keyValueStore.keys().flatMap((key) => (key.startsWith(prefix) ? key.slice(prefix.length) : [])),
};
