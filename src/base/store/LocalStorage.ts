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
  /** Tab on which the app opens. */
  getAppDefaultTab: () => get(LocalStorageKey.KEY_APP_DEFAULT_TAB),
  /** Where the app opens: "main" for the exchange, "TrelmMain" for the on-chain wallet. */
  getAppDefaultMain: () => get(LocalStorageKey.KEY_APP_DEFAULT_MAIN),
  /** The last selected spot pair. */
  getExchangePair: () => getObject<Pair>(LocalStorageKey.KEY_EXCHANGE_PAIR),
  setExchangePair: (pair: Pair) => setObject(LocalStorageKey.KEY_EXCHANGE_PAIR, pair),
  /** Symbol of the last selected perpetual, which also shows whether it is coin-margined. */
  getFutureExchangePair: () => get(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR),
  setFutureExchangePair: (symbol: string) => set(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, symbol),
};
