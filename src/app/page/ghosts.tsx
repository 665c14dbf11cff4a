import type { ReactNode } from 'react';
import { View } from 'react-native';
import { CoinGhost } from '@/market/views/waiting/CoinGhost';
import { TradeGhost } from '@/market/views/waiting/TradeGhost';

/** What stands in the layout of a page, by its name, while its code is on its way. */
export const ghosts: Partial<Record<string, ReactNode>> = {
  CoinMarket: <CoinGhost />,
  TRADE_MANUAL: (
    // Below the choice of markets.
    <View style={{ flex: 1, paddingTop: 48 }}>
      <TradeGhost kind="spot" />
    </View>
  ),
};
