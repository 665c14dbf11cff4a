import { defer, map, type Observable, of } from 'rxjs';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { parseStored } from './json';
import { LocalStorageKey, type StoredKey } from './LocalStorageKey';

interface Pair {
  base: string;
  quote: string;
}

const placeOf = (key: StoredKey) => `local/${key}`;
const read = (key: StoredKey) => defer(() => of(keyValueStore.get(placeOf(key))));
const write = (key: StoredKey, text: string) => {
  try {
    keyValueStore.set(placeOf(key), text);
  } catch {
    // A full store loses a setting, and nothing else.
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

/** The store of settings, caches and flags. A read is a stream of one value; a write is seen by every later read. */
export const LocalStorage = {
  get,
  set: write,
  getObject,
  setObject,
  getItem: (key: StoredKey) => read(key).pipe(map((text) => text ?? null)),
  setItem: (key: StoredKey, text: string, _flag?: boolean) => write(key, text),
  removeItem: (key: StoredKey) => keyValueStore.remove(placeOf(key)),

  /** Whether the app is light or dark as the phone is; true until its user chooses. */
  getThemeFollowSystem: () => getObject<boolean>(LocalStorageKey.KEY_SETTING_THEME_FOLLOW_SYSTEM, true),
  getAppDefaultTab: () => get(LocalStorageKey.KEY_APP_DEFAULT_TAB),
  getAppDefaultMain: () => get(LocalStorageKey.KEY_APP_DEFAULT_MAIN),
  getExchangePair: () => getObject<Pair>(LocalStorageKey.KEY_EXCHANGE_PAIR),
  setExchangePair: (pair: Pair) => setObject(LocalStorageKey.KEY_EXCHANGE_PAIR, pair),
  /** The whole symbol as a text: unlike base and quote, it also tells whether the pair is coin-margined. */
  getFutureExchangePair: () => get(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR),
  setFutureExchangePair: (symbol: string) => write(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, symbol),
};
