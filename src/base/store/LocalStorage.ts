import { observableStore } from '@/network/store/observableStore';
import { LocalStorageKey } from './LocalStorageKey';

interface Pair {
  base: string;
  quote: string;
}

const { get, set, getObject, setObject } = observableStore;

/** Stores settings, caches and flags. Reading returns an observable that emits once; `currentValueOf` reads it synchronously. */
export const LocalStorage = {
  ...observableStore,
  /** Whether the theme follows the system. True until the user chooses one. */
  getThemeFollowSystem: () => getObject<boolean>(LocalStorageKey.KEY_SETTING_THEME_FOLLOW_SYSTEM, true),
  /** Name of the tab on which the app opens. Undefined until the user chooses one. */
  getAppDefaultTab: () => get(LocalStorageKey.KEY_APP_DEFAULT_TAB),
  /** Where the app opens: "main" for the exchange, "TrelmMain" for the on-chain wallet. */
  getAppDefaultMain: () => get(LocalStorageKey.KEY_APP_DEFAULT_MAIN),
  /** The last selected spot pair. */
  getExchangePair: () => getObject<Pair>(LocalStorageKey.KEY_EXCHANGE_PAIR),
  setExchangePair: (pair: Pair) => setObject(LocalStorageKey.KEY_EXCHANGE_PAIR, pair),
  /** Key of the last selected perpetual: "BTC.PERP/USDT", or "BTC.PERP/USDT_CM" if it is coin-margined. */
  getFutureExchangePair: () => get(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR),
  setFutureExchangePair: (symbol: string) => set(LocalStorageKey.KEY_FUTURE_EXCHANGE_PAIR, symbol),
};
