import { keyValueStore } from './keyValueStore';

const prefix = 'languages/';

/** Texts of languages that the user has added. */
export const languageFolder = {
  read: async (locale: string): Promise<string | undefined> => keyValueStore.get(prefix + locale),
  write: async (locale: string, text: string) => keyValueStore.set(prefix + locale, text),
  list: async (): Promise<string[]> =>
    keyValueStore.keys().flatMap((key) => (key.startsWith(prefix) ? key.slice(prefix.length) : [])),
};
