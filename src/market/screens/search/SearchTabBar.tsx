/*
 * Draws a scrollable tab bar for a tab view, with theme colours, the reading direction of the
 * language and a short line under the active tab. The line gets the position from the bar, so it
 * can follow a swipe.
 */
import { type Route, TabBar, type TabBarProps } from 'react-native-tab-view';
import { useRightToLeft } from '@/app/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { CenterTabBarIndicator } from '../tab/CenterTabBarIndicator';

/** The tabs over the answers of a search. */
export const SearchTabBar = <T extends Route>(props: TabBarProps<T>) => {
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  // The caller's props are spread first, so the settings below win over props of the same name.
  return (
    <TabBar
      {...props}
      direction={useRightToLeft() ? 'rtl' : 'ltr'}
      scrollEnabled
      pressColor="transparent"
      android_ripple={{ borderless: true }}
      activeColor={accent}
      inactiveColor={secondary}
      renderIndicator={({ navigationState, position, getTabWidth }) => (
        <CenterTabBarIndicator
          width={16}
          style={style.indicator}
          {...{ navigationState, position, getTabWidth }}
        />
      )}
      tabStyle={style.tab}
      style={style.bar}
    />
  );
};

const styles = createStyles((t) => ({
  bar: { backgroundColor: 'transparent', elevation: 0, shadowOpacity: 0 },
  tab: { width: 'auto', minHeight: 44, paddingHorizontal: 12 },
  indicator: { height: 2, borderRadius: 1, bottom: 5, backgroundColor: t.accent },
}));
