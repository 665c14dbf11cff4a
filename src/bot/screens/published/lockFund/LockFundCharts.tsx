import { View } from 'react-native';
import type { TabProps } from '@/bot/detail/BotDetail';
import { GridEBHoldCoinsChange } from './GridEBHoldCoinsChange';
import { LatestProfits } from './LatestProfits';
import { ProfitLines } from './ProfitLines';

const spaced = { gap: 24 };

/** Charts of a lock-fund grid (a long-term grid whose coin balance is part of its result): profit, latest trades and balances. */
export const LockFundCharts = (props: TabProps) => (
  <View style={spaced}>
    <ProfitLines {...props} />
    <LatestProfits {...props} />
    <GridEBHoldCoinsChange {...props} />
  </View>
);
