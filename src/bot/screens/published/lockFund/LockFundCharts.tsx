import { View } from 'react-native';
import type { TabProps } from '@/bot/detail/BotDetail';
import { GridEBHoldCoinsChange } from './GridEBHoldCoinsChange';
import { LatestProfits } from './LatestProfits';
import { ProfitLines } from './ProfitLines';

const spaced = { gap: 24 };

/** How a lock-fund grid is doing: by its profit, its trades, and the coins that it holds. */
export const LockFundCharts = (props: TabProps) => (
  <View style={spaced}>
    <ProfitLines {...props} />
    <LatestProfits {...props} />
    <GridEBHoldCoinsChange {...props} />
  </View>
);
