/*
 * Wraps the library's tab bar with a transparent, scrolling style and draws
 * `CenterTabBarIndicator` as its line, fed with the measured tab widths and the pager position.
 */
import { type Route, TabBar, type TabBarProps } from 'react-native-tab-view';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { CenterTabBarIndicator } from './CenterTabBarIndicator';

interface Props<T extends Route> extends TabBarProps<T> {
  /** Width of the line under the selected tab. */
  lineWidth?: number;
}

/** Tab bar with a short line under the selected tab. */
export const LineTabBar = <T extends Route>({ lineWidth = 16, tabStyle, ...bar }: Props<T>) => {
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  // `bar` is spread last, so a caller's props replace these defaults, as `MarketTabBar` does with
  // `activeColor`. `tabStyle` is taken out beforehand and merged instead, which keeps the
  // automatic width and minimum height.
  return (
    <TabBar
      direction={useRightToLeft() ? 'rtl' : 'ltr'}
      scrollEnabled
      pressColor="transparent"
      activeColor={accent}
      inactiveColor={secondary}
      renderIndicator={({ navigationState, position, getTabWidth }) => (
        <CenterTabBarIndicator
          width={lineWidth}
          style={style.indicator}
          {...{ navigationState, position, getTabWidth }}
        />
      )}
      tabStyle={[style.tab, tabStyle]}
      style={style.bar}
      {...bar}
    />
  );
};

/**
 * With automatic widths, tabs differ in size, so the line needs each tab's own width.
 */
const styles = createStyles((t) => ({
  bar: { backgroundColor: 'transparent', elevation: 0, shadowOpacity: 0 },
  tab: { width: 'auto', minHeight: 44, paddingHorizontal: 12 },
  indicator: { height: 2, borderRadius: 1, bottom: 5, backgroundColor: t.accent },
}));
