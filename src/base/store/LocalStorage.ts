import { observableStore } from '@/network/store/observableStore';
import { LocalStorageKey } from './LocalStorageKey';

interface Pair {
  base: string;
  quote: string;
}

const { get, set, getObject, setObject } = observableStore;

/** Stores settings, caches and flags. Reading returns an observable that emits once. */
export const LocalStorage = {
  ...observableStore,
  /** Whether the theme follows the system. True until the user chooses one. */
  getThemeFollowSystem: () => getObject<boolean>(LocalStorageKey.KEY_SETTING_THEME_FOLLOW_SYSTEM, true),
  getAppDefaultTab: () => get(LocalStorageKey.KEY_APP_DEFAULT_TAB),
  getAppDefaultMain: () => get(LocalStorageKey.KEY_APP_DEFAULT_MAIN),
  getExchangePair: () => getObject<Pair>(LocalStorageKey.KEY_EXCHANGE_PAIR),
  setExchangePair: (pair: Pair) => setObject(LocalStorageKey.KEY_EXCHANGE_PAIR, pair),
  /** Full symbol, which also shows whether the pair is coin-margined. */
  getFutureExchangePair: () => get(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR),
  setFutureExchangePair: (symbol: string) => set(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, symbol),
};
