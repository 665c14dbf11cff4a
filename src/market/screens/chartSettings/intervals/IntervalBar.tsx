/*
 * Draws the row of intervals above a chart in two layers: a generic one that knows just the tabs
 * it is given, and one bound to the store. In the bound one, the tabs and the menu both report to
 * `changeKlineInterval`, and the `klineInterval` slice gives the result back to both, so no
 * selection is kept here.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { defaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import type { Interval } from '@/market/chart/Interval';
import { IntervalTabItem } from '@/market/views/chart/interval/IntervalTabItem';
import { MoreIntervalMenu } from '@/market/views/chart/interval/MoreIntervalMenu';
import { appWidthLimit } from '@/platform/page/appWidthLimit';
import { changeKlineInterval, klineInterval } from './selectedInterval';

/**
 * The button for the chart settings takes its height from this, too.
 */
export const IntervalBarHeight = 36;

/**
 * `onSelect` gets the narrower type of the given tabs, while `selected` can be any interval. If it
 * isn't among the tabs, none is marked.
 */
interface TabsProps<Tab extends Interval> {
  tabs: readonly Tab[];
  selected: Interval;
  onSelect: (tab: Tab) => void;
  children?: ReactNode;
}

/** Tabs above a chart. `children` are shown next to them. */
export const IntervalTabs = <Tab extends Interval>({
  tabs,
  selected,
  onSelect,
  children,
}: TabsProps<Tab>) => {
  const style = useStyle(styles);
  return (
    <View style={style.bar}>
      <View role="tablist" style={sizes.tabs}>
        {tabs.map((tab) => (
          <IntervalTabItem
            key={tab}
            type={tab}
            selected={tab === selected}
            onPress={() => onSelect(tab)}
            style={sizes.item}
          />
        ))}
      </View>
      {children}
    </View>
  );
};

/** Interval selection above a chart: the user's five tabs, and a menu with all others. */
export const IntervalBar = ({ children }: { children?: ReactNode }) => {
  const theme = useTheme();
  const interval = useSlice(klineInterval);
  const tabs = useSlice(defaultAreaSetting);
  // The tabs appear in the key order of the setting, which `assignInterval` keeps, as it
  // overwrites existing keys. Intervals also serve as React keys, so no two slots may hold the
  // same one.
  return (
    <IntervalTabs tabs={Object.values(tabs)} selected={interval} onSelect={changeKlineInterval}>
      <MoreIntervalMenu
        interval={interval}
        defaultAreaSetting={tabs}
        onItemSelected={changeKlineInterval}
        navigation={{ navigate }}
        selectedColor={theme.link}
        unselectedColor={theme.secondary}
        style={sizes.more}
      />
      {children}
    </IntervalTabs>
  );
};

/**
 * Tabs and menu share the free width 5 to 1.3. If 315 are left beside `children` and no limit
 * applies, the five tabs get 50 each and the menu gets 65.
 */
const sizes = StyleSheet.create({
  // Limits the distance between tabs on wide screens.
  tabs: { flex: 5, maxWidth: appWidthLimit, flexDirection: 'row' },
  item: { flex: 1, height: IntervalBarHeight, alignItems: 'center', justifyContent: 'center' },
  more: {
    flex: 1.3,
    maxWidth: 96,
    height: IntervalBarHeight,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

const styles = createStyles((t) => ({
  bar: {
    height: IntervalBarHeight,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 8,
    borderBottomWidth: 1,
    borderBottomColor: t.divider,
  },
}));
