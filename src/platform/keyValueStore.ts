import { createMMKV } from 'react-native-mmkv';

const store = createMMKV();

/** Texts by key that outlive the app. Reads and writes are done at once. */
export const keyValueStore = {
  get: (key: string): string | undefined => store.getString(key),
  set: (key: string, text: string) => store.set(key, text),
  remove: (key: string) => {
    store.remove(key);
  },
  keys: (): string[] => store.getAllKeys(),
};
