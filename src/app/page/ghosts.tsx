import type { ReactNode } from 'react';
import { TradeTabSkeleton } from '@/app/tradeTab/TradeTabSkeleton';
import { CoinSkeleton } from '@/market/views/waiting/CoinSkeleton';
import { MarketSkeleton, TabSkeleton } from './tabGhosts';

/** Skeletons of pages, by name. Other pages use the default one. */
export const ghosts: Partial<Record<string, ReactNode>> = {
  VELKOR: <TabSkeleton />,
  MARKET: <MarketSkeleton />,
  TRADE: <TabSkeleton />,
  ARBITRAGE: <TabSkeleton />,
  CoinMarket: <CoinSkeleton />,
  TRADE_MANUAL: <TradeTabSkeleton />,
};
