import type { ReactNode } from 'react';
import { TradeTabGhost } from '@/app/tradeTab/TradeTabGhost';
import { CoinGhost } from '@/market/views/waiting/CoinGhost';
import { MarketGhost, TabGhost } from './tabGhosts';

/** What stands in the layout of a page, by its name, until the page is drawn. Others have the usual frame. */
export const ghosts: Partial<Record<string, ReactNode>> = {
  VELKOR: <TabGhost />,
  MARKET: <MarketGhost />,
  TRADE: <TabGhost />,
  ARBITRAGE: <TabGhost />,
  CoinMarket: <CoinGhost />,
  TRADE_MANUAL: <TradeTabGhost />,
};
