import { define } from './outside';
import { type StoredData, storedData } from './setup';

// Data that survives restarts: the driver (`phone/phone.ts`) reads it before it ends the app, and passes it to the next run.

const mapOf = (part: keyof StoredData) => new Map(Object.entries(storedData?.[part] ?? {}));
export const files = mapOf('files');
export const secrets = mapOf('secrets');
const values = mapOf('values');

export const readStoredData = (): StoredData => ({
  files: Object.fromEntries(files),
  secrets: Object.fromEntries(secrets),
  values: Object.fromEntries(values),
});

const store = {
  getString: (key: string) => values.get(key),
  getAllKeys: () => [...values.keys()],
  set: (key: string, text: string) => void values.set(key, text),
  remove: (key: string) => values.delete(key),
  clearAll: () => values.clear(),
};
export type Store = typeof store;
/** `phone/store.ts` passes it to the app. */
define('phoneStore', store);
