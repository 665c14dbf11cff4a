/*
 * Works out once, when the module loads, which home, main tab and inner tabs the app opens on.
 * Stored choices are read at once through `readNow`, and defaults fill in where nothing is stored,
 * while a few entries are fixed. As the result is a constant, a choice stored later has no effect
 * on it until the module is loaded again.
 */
import { MainRouterName, MainTabRouterName, TrelmMainRouterName } from '@/base/route/names';
import type { HomeMainName } from '@/base/route/homeMain';
import { named } from '@/network/named';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { readNow } from '@/network/store/readNow';

/** The tabs inside the bottom tabs. Their names are stored. */
export const TradeTabRouterName = named('main', 'bot');
export const TradeManualTabRouterName = named('manual', 'futures_perp', 'swap', 'SimpleFutures');
export const ArbitrageRouterName = named('arbitrage_v2', 'dual_investment', 'fm_arbitrage', 'staking');
export const CopyTradeStrategyDetailRouteName = named('StrategyIntro');
export const TradeBotPageTabName = named('createBotMenu', 'botOrderList');

const { KEY_APP_DEFAULT_ARBITRAGE_TAB, KEY_APP_DEFAULT_STRATEGY_TAB, KEY_APP_DEFAULT_TRADE_MANUAL_TAB } =
  LocalStorageKey;

/**
 * Returns whatever is stored without checking it against the names above. Only null or undefined
 * gives way to the default.
 */
const read = (key: keyof typeof LocalStorageKey, defaultValue: string) =>
  readNow(LocalStorage.get(key)) ?? defaultValue;

/**
 * Checks the stored name, unlike `read`: an unknown one gives undefined, so `initMain` falls back
 * to `VELKOR` and `main` stays undefined.
 */
const tabOf = (name: string | undefined): MainTabRouterName | undefined =>
  Object.values(MainTabRouterName).find((tab) => tab === name);

const readRoutes = () => {
  const main = tabOf(readNow(LocalStorage.getAppDefaultTab()));
  // A stored `swap` is changed to `manual` at the end, and with nothing stored the result is
  // `futures_perp`.
  const manual = read(KEY_APP_DEFAULT_TRADE_MANUAL_TAB, TradeManualTabRouterName.futures_perp);
  const isWallet = readNow(LocalStorage.getAppDefaultMain()) === TrelmMainRouterName.TrelmMain;
  const homeMain: HomeMainName = isWallet ? TrelmMainRouterName.TrelmMain : MainRouterName.main;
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
