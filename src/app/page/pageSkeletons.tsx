import type { ReactNode } from 'react';
import { TradeTabSkeleton } from '@/app/tradeTab/TradeTabSkeleton';
import { CoinSkeleton } from '@/market/views/placeholders/CoinSkeleton';
import { MarketSkeleton, TabSkeleton } from './tabSkeletons';

/** Skeletons of pages, by name. Others use the default one. The tab VELKOR is the home page, TRADE has bots, ARBITRAGE earn. */
export const pageSkeletons: Partial<Record<string, ReactNode>> = {
  VELKOR: <TabSkeleton />,
  MARKET: <MarketSkeleton />,
  TRADE: <TabSkeleton />,
  ARBITRAGE: <TabSkeleton />,
  CoinMarket: <CoinSkeleton />,
  TRADE_MANUAL: <TradeTabSkeleton />,
};
