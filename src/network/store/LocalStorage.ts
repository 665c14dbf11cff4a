import { defer, map, type Observable, of } from 'rxjs';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { parseStored } from './json';
import { LocalStorageKey, type StoredKey } from './LocalStorageKey';

interface Pair {
  base: string;
  quote: string;
}

const storageKeyOf = (key: StoredKey) => `local/${key}`;
const read = (key: StoredKey) => defer(() => of(keyValueStore.get(storageKeyOf(key))));
const write = (key: StoredKey, text: string) => {
  try {
    keyValueStore.set(storageKeyOf(key), text);
  } catch {
    // Ignored: losing a setting is harmless if the storage is full.
  }
};

function get(key: StoredKey): Observable<string | undefined>;
function get(key: StoredKey, defaultValue: string): Observable<string>;
function get(key: StoredKey, defaultValue?: string) {
  return read(key).pipe(map((text) => text ?? defaultValue));
}

function getObject<T>(key: StoredKey): Observable<T | undefined>;
function getObject<T>(key: StoredKey, defaultValue: T): Observable<T>;
function getObject<T>(key: StoredKey, defaultValue?: T) {
  return read(key).pipe(map((text) => parseStored<T>(text) ?? defaultValue));
}

const setObject = (key: StoredKey, value: unknown) => write(key, JSON.stringify(value) ?? 'null');

/** Stores settings, caches and flags. Reading returns an observable that emits once. */
export const LocalStorage = {
  get,
  set: write,
  getObject,
  setObject,
  getItem: (key: StoredKey) => read(key).pipe(map((text) => text ?? null)),
  setItem: (key: StoredKey, text: string, _flag?: boolean) => write(key, text),
  removeItem: (key: StoredKey) => keyValueStore.remove(storageKeyOf(key)),

  /** Whether the theme follows the system. True until the user chooses one. */
  getThemeFollowSystem: () => getObject<boolean>(LocalStorageKey.KEY_SETTING_THEME_FOLLOW_SYSTEM, true),
  getAppDefaultTab: () => get(LocalStorageKey.KEY_APP_DEFAULT_TAB),
  getAppDefaultMain: () => get(LocalStorageKey.KEY_APP_DEFAULT_MAIN),
  getExchangePair: () => getObject<Pair>(LocalStorageKey.KEY_EXCHANGE_PAIR),
  setExchangePair: (pair: Pair) => setObject(LocalStorageKey.KEY_EXCHANGE_PAIR, pair),
  /** Full symbol, which also shows whether the pair is coin-margined. */
  getFutureExchangePair: () => get(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR),
  setFutureExchangePair: (symbol: string) => write(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, symbol),
};
