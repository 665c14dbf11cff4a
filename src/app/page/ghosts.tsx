import type { ReactNode } from 'react';
import { TradeTabSkeleton } from '@/app/tradeTab/TradeTabSkeleton';
import { CoinSkeleton } from '@/market/views/waiting/CoinSkeleton';
import { MarketSkeleton, TabSkeleton } from './tabGhosts';

/** What stands in the layout of a page, by its name, until the page is drawn. Others have the usual frame. */
export const ghosts: Partial<Record<string, ReactNode>> = {
  VELKOR: <TabSkeleton />,
  MARKET: <MarketSkeleton />,
  TRADE: <TabSkeleton />,
  ARBITRAGE: <TabSkeleton />,
  CoinMarket: <CoinSkeleton />,
  TRADE_MANUAL: <TradeTabSkeleton />,
};
