import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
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
  const manual = read(KEY_APP_DEFAULT_TRADE_MANUAL_TAB, TradeManualTabRouterName.futures_perp);
  const homeMain: HomeMainName =
    currentValueOf(LocalStorage.getAppDefaultMain()) === 'TrelmMain' ? 'TrelmMain' : 'main';
  return {
    /** The tab that the user has chosen to start on. */
    main,
    initMain: main ?? MainTabRouterName.VELKOR,
    trade: TradeTabRouterName.bot,
    arbitrage: read(KEY_APP_DEFAULT_ARBITRAGE_TAB, ArbitrageRouterName.arbitrage_v2),
    copyTradeStrategyDetail: read(
      KEY_APP_DEFAULT_STRATEGY_TAB,
      CopyTradeStrategyDetailRouteName.StrategyIntro,
    ),
    tradeBot: TradeBotPageTabName.botOrderList,
    /** Which of the app's two homes opens. */
    homeMain,
    tradeManual: manual === TradeManualTabRouterName.swap ? TradeManualTabRouterName.manual : manual,
  };
};

/** Where the app opens, and each of its tabs inside. */
export const initialRouteNameInfo = readRoutes();
