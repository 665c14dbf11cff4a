import { defer, map, type Observable, of } from 'rxjs';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { parseStored } from './json';

const storageKeyOf = (key: string) => `local/${key}`;
const read = (key: string) => defer(() => of(keyValueStore.get(storageKeyOf(key))));
const write = (key: string, text: string) => {
  try {
    keyValueStore.set(storageKeyOf(key), text);
  } catch {
    // Ignored: losing a setting is harmless if the storage is full.
  }
};

function get(key: string): Observable<string | undefined>;
function get(key: string, defaultValue: string): Observable<string>;
function get(key: string, defaultValue?: string) {
  return read(key).pipe(map((text) => text ?? defaultValue));
}

function getObject<T>(key: string): Observable<T | undefined>;
function getObject<T>(key: string, defaultValue: T): Observable<T>;
function getObject<T>(key: string, defaultValue?: T) {
  return read(key).pipe(map((text) => parseStored<T>(text) ?? defaultValue));
}

/** Stores texts and objects under keys with the prefix "local/". Reading returns an observable that emits once. */
export const observableStore = {
  get,
  set: write,
  getObject,
  setObject: (key: string, value: unknown) => write(key, JSON.stringify(value) ?? 'null'),
  // For callers that expect the interface of `localStorage`: missing texts are null. `_flag` has no effect.
  getItem: (key: string) => read(key).pipe(map((text) => text ?? null)),
  setItem: (key: string, text: string, _flag?: boolean) => write(key, text),
  removeItem: (key: string) => keyValueStore.remove(storageKeyOf(key)),
};
