/*
 * Shows a pair's chart under a row of interval tabs and a menu with further intervals. Tabs and
 * menu write the same `interval` state, and the chart receives it together with the pair.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { defaultAreaSetting } from '../../chart/defaultAreaSetting';
import { Interval } from '../../chart/Interval';
import { IntervalTabItem } from './interval/IntervalTabItem';
import { useMoreIntervalMenu } from './interval/useMoreIntervalMenu';
import { VelkorKlineView } from './VelkorKlineView';

interface Props {
  exchange?: string;
  base: string;
  quote: string;
  precision: number;
}

/** A pair's chart below its intervals. */
export const ChartGallery = (pair: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const tabs = useSlice(defaultAreaSetting);
  // If the stored tabs don't include 15 minutes, the chart still starts with it and no tab is
  // selected.
  const [interval, setInterval] = useState(Interval.minute_15);
  const [active, setActive] = useState('');
  // The two parts are placed apart: the button ends the tab row, and the panel shares the chart's
  // container, after the chart.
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
    <View style={style.block}>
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
        <VelkorKlineView {...pair} interval={interval} />
        {menuPanel}
      </View>
    </View>
  );
};

/**
 * The fixed height includes the tabs. `flex: 1` gives the chart what they leave.
 */
const styles = createStyles((t) => ({
  block: { height: 460, backgroundColor: t.bg },
  tabs: { flexDirection: 'row', borderBottomWidth: 1, borderBottomColor: t.divider },
  chart: { flex: 1 },
}));
