import { stringEnum } from '@/network/stringEnum';
import type { BuiltPage } from './params';

/** Pages of the main stack. `main` contains the bottom tabs, `link` opens a URL. Don't rename them: they appear in links. */
export type MainRouterName = 'main' | 'link' | BuiltPage;

/** Bottom tabs, in this order: home, markets, bots (`TRADE`), trading (`TRADE_MANUAL`) and earn (`ARBITRAGE`). */
export const MainTabRouterName = stringEnum('VELKOR', 'MARKET', 'TRADE', 'TRADE_MANUAL', 'ARBITRAGE');
export type MainTabRouterName = keyof typeof MainTabRouterName;

// Pages inside the bottom tabs, and tabs of other pages. Don't rename them: some are stored.

/** Bots tab. At present, `bot` is its only page. */
export const TradeTabRouterName = stringEnum('main', 'bot');
/** Trading tab: spot, futures and conversions. `SimpleFutures` is the form for one-click positions. */
export const TradeManualTabRouterName = stringEnum('manual', 'futures_perp', 'swap', 'SimpleFutures');
/** Earn tab: arbitrage, dual investments, savings and staking. */
export const ArbitrageRouterName = stringEnum('arbitrage_v2', 'dual_investment', 'fm_arbitrage', 'staking');
/** Tabs of an expert's strategy: its return, coins and signals. */
export const CopyTradeStrategyDetailRouteName = stringEnum(
  'StrategyIntro',
  'IndicatorCoins',
  'StrategySignals',
);
/** Tabs of the bots page: new bots, and the user's bots. */
export const TradeBotPageTabName = stringEnum('createBotMenu', 'botOrderList');

/** Home page of the on-chain wallet. Users can choose it as their home page instead of `main`. */
export const TrelmMainRouterName = stringEnum('TrelmMain');
export type TrelmMainRouterName = keyof typeof TrelmMainRouterName;
