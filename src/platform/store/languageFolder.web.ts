import { keyValueStore } from './keyValueStore';

const prefix = 'languages/';

/** Texts of languages that the user has added. */
export const languageFolder = {
  read: async (locale: string): Promise<string | undefined> => keyValueStore.get(prefix + locale),
  write: async (locale: string, text: string) => keyValueStore.set(prefix + locale, text),
  clear: async () => {
    for (const key of keyValueStore.keys()) if (key.startsWith(prefix)) keyValueStore.remove(key);
  },
  list: async (): Promise<string[]> =>
    keyValueStore.keys().flatMap((key) => (key.startsWith(prefix) ? key.slice(prefix.length) : [])),
};
