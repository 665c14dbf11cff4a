import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { currentValueOf } from '@/network/store/currentValueOf';
import {
  ArbitrageRouterName,
  CopyTradeStrategyDetailRouteName,
  MainTabRouterName,
  TradeBotPageTabName,
  TradeManualTabRouterName,
  TradeTabRouterName,
} from './names';
import type { HomeMainName } from './openHome';

const { KEY_APP_DEFAULT_ARBITRAGE_TAB, KEY_APP_DEFAULT_STRATEGY_TAB, KEY_APP_DEFAULT_TRADE_MANUAL_TAB } =
  LocalStorageKey;

const read = (key: keyof typeof LocalStorageKey, defaultValue: string) =>
  currentValueOf(LocalStorage.get(key)) ?? defaultValue;

const tabOf = (name: string | undefined): MainTabRouterName | undefined =>
  Object.values(MainTabRouterName).find((tab) => tab === name);

const readRoutes = () => {
  const main = tabOf(currentValueOf(LocalStorage.getAppDefaultTab()));
  const lastTradePage = read(KEY_APP_DEFAULT_TRADE_MANUAL_TAB, TradeManualTabRouterName.futures_perp);
  // `TrelmMain` is the home page of the on-chain wallet.
  const homeMain: HomeMainName =
    currentValueOf(LocalStorage.getAppDefaultMain()) === 'TrelmMain' ? 'TrelmMain' : 'main';
  return {
    /** The tab that the user has chosen to start with. */
    main,
    /** The tab with which the app starts: the chosen one, or the home page. */
    initMain: main ?? MainTabRouterName.VELKOR,
    trade: TradeTabRouterName.bot,
    /** Initial page of the earn tab. */
    arbitrage: read(KEY_APP_DEFAULT_ARBITRAGE_TAB, ArbitrageRouterName.arbitrage_v2),
    /** Initial tab on the page of a strategy. */
    copyTradeStrategyDetail: read(
      KEY_APP_DEFAULT_STRATEGY_TAB,
      CopyTradeStrategyDetailRouteName.StrategyIntro,
    ),
    /** Initial tab of the bots page, for signed-in users. */
    tradeBot: TradeBotPageTabName.botOrderList,
    /** The home page that the user has chosen. */
    homeMain,
    /** Initial page for trading without bots: the last one. The conversion (`swap`) is replaced by spot trading (`manual`). */
    tradeManual:
      lastTradePage === TradeManualTabRouterName.swap ? TradeManualTabRouterName.manual : lastTradePage,
  };
};

/** Initial pages of the app and of its tabs, read once when the app starts. */
export const initialRouteNameInfo = readRoutes();
