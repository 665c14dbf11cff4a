/*
 * Keeps the app's files, secrets and values in three maps, filled from `kept` when the module
 * loads. Changes stay in memory, so they last only if `readKept` copies the maps into plain
 * objects before the engine ends.
 */
import { define } from './outside';
import { type Kept, kept } from './setup';

// Stored data, which survives restarts of the app.

const mapOf = (part: keyof Kept) => new Map(Object.entries(kept?.[part] ?? {}));
export const files = mapOf('files');
export const secrets = mapOf('secrets');
const values = mapOf('values');

export const readKept = (): Kept => ({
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
