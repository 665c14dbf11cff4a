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

/** The tab of the exchange with which the user wants to start. */
const readChosenTab = (): MainTabRouterName | undefined => {
  const name = currentValueOf(LocalStorage.getAppDefaultTab());
  return Object.values(MainTabRouterName).find((tab) => tab === name);
};

/** The app starts with the exchange ("main") or the on-chain wallet ("TrelmMain"). */
const readHomePage = (): HomeMainName =>
  currentValueOf(LocalStorage.getAppDefaultMain()) === 'TrelmMain' ? 'TrelmMain' : 'main';

/** The last page for trading without bots. Spot trading (`manual`) replaces the conversion (`swap`). */
const readTradePage = () => {
  const lastPage = read(KEY_APP_DEFAULT_TRADE_MANUAL_TAB, TradeManualTabRouterName.futures_perp);
  return lastPage === TradeManualTabRouterName.swap ? TradeManualTabRouterName.manual : lastPage;
};

const readRoutes = () => {
  const chosenTab = readChosenTab();
  return {
    homeMain: readHomePage(),

    // Tabs of the exchange. Without a choice of the user, `main` is undefined, and `initMain` is the home tab.
    main: chosenTab,
    initMain: chosenTab ?? MainTabRouterName.VELKOR,

    // The bots tab: its only page, and what this page shows to signed-in users.
    trade: TradeTabRouterName.bot,
    tradeBot: TradeBotPageTabName.botOrderList,

    // The trading tab, without bots.
    tradeManual: readTradePage(),

    // The earn tab.
    arbitrage: read(KEY_APP_DEFAULT_ARBITRAGE_TAB, ArbitrageRouterName.arbitrage_v2),

    // The page of a strategy.
    copyTradeStrategyDetail: read(
      KEY_APP_DEFAULT_STRATEGY_TAB,
      CopyTradeStrategyDetailRouteName.StrategyIntro,
    ),
  };
};

/** Initial pages of the app and of its tabs, read once when the app starts. */
export const initialRouteNameInfo = readRoutes();
