import { useState } from 'react';
import { View } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { defaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import { Interval } from '@/market/chart/Interval';
import { IntervalTabItem } from './interval/IntervalTabItem';
import { useMoreIntervalMenu } from './interval/useMoreIntervalMenu';
import { type PriceMarks, VelkorKlineView } from './VelkorKlineView';

interface Props extends Pick<PriceMarks, 'trades'> {
  /** Id of the exchange. Defaults to the app's own one. */
  exchange?: string;
  base: string;
  quote: string;
  precision: number;
  /** Initial interval. */
  first?: Interval;
  /** Height including the intervals. */
  height?: number;
  /** Whether the chart is on screen, by default true. Otherwise, it loads nothing. */
  isActive?: boolean;
}

/** Chart of a pair with tabs for the intervals. */
export const IntervalChart = ({ first = Interval.minute_15, height = 460, ...chart }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  // The user has chosen these intervals in the settings. The menu contains all intervals.
  const tabs = useSlice(defaultAreaSetting);
  const [interval, setInterval] = useState(first);
  // The panel that is open above the chart, or "".
  const [active, setActive] = useState('');
  const { menuButton, menuPanel } = useMoreIntervalMenu({
    interval,
    defaultAreaSetting: tabs,
    onItemSelected: setInterval,
    active,
    setActive,
    selectedColor: theme.velkor,
    unselectedColor: theme.secondary,
  });
  return (
    <View style={[style.block, { height }]}>
      <View style={style.tabs} role="tablist">
        {Object.values(tabs).map((tab) => (
          <IntervalTabItem
            key={tab}
            type={tab}
            selected={tab === interval}
            onPress={() => setInterval(tab)}
          />
        ))}
        {menuButton}
      </View>
      <View style={style.chart}>
        <VelkorKlineView {...chart} interval={interval} />
        {menuPanel}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  block: { backgroundColor: t.bg },
  tabs: { flexDirection: 'row', borderBottomWidth: 1, borderBottomColor: t.divider },
  chart: { flex: 1 },
}));
