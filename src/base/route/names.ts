import { named } from '@/network/named';
import type { BuiltPage } from './params';

/** The pages of the main stack. A name is also the page's address and travels in links, so it stays as it is. */
export type MainRouterName = 'main' | 'link' | BuiltPage;

/** The bottom tabs: home, markets, bots, manual trade and earn. */
export const MainTabRouterName = named('VELKOR', 'MARKET', 'TRADE', 'TRADE_MANUAL', 'ARBITRAGE');
export type MainTabRouterName = keyof typeof MainTabRouterName;

/** The tabs inside the bottom tabs. These names are stored. */
export const TradeTabRouterName = named('main', 'bot');
export const TradeManualTabRouterName = named('manual', 'futures_perp', 'swap', 'SimpleFutures');
export const ArbitrageRouterName = named('arbitrage_v2', 'dual_investment', 'fm_arbitrage', 'staking');
export const CopyTradeStrategyDetailRouteName = named('StrategyIntro', 'IndicatorCoins', 'StrategySignals');
export const TradeBotPageTabName = named('createBotMenu', 'botOrderList');

/** The on-chain wallet's root, which can be the app's first page in place of `main`. */
export const TrelmMainRouterName = named('TrelmMain');
export type TrelmMainRouterName = keyof typeof TrelmMainRouterName;
