import type { ReactNode } from 'react';
import { View } from 'react-native';
import { CoinGhost } from '@/market/views/waiting/CoinGhost';
import { TradeGhost } from '@/market/views/waiting/TradeGhost';
import { MarketGhost, TabGhost } from './tabGhosts';

/** What stands in the layout of a page, by its name, until the page is drawn. Others have the usual frame. */
export const ghosts: Partial<Record<string, ReactNode>> = {
  VELKOR: <TabGhost />,
  MARKET: <MarketGhost />,
  TRADE: <TabGhost />,
  ARBITRAGE: <TabGhost />,
  CoinMarket: <CoinGhost />,
  TRADE_MANUAL: (
    // Leaves room for the choice between spot and futures, which stands above.
    <View style={{ flex: 1, paddingTop: 48 }}>
      <TradeGhost kind="spot" />
    </View>
  ),
};
