import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type Route, TabBar, type TabBarProps } from 'react-native-tab-view';
import { useRightToLeft } from '@/app/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { CenterTabBarIndicator } from './CenterTabBarIndicator';

interface Props<T extends Route> extends TabBarProps<T> {
  /** At the end of the bar. */
  children: ReactNode;
}

/** The markets side by side, and what can be done with all of them. */
export const MarketTabBar = <T extends Route>({ children, ...bar }: Props<T>) => {
  const style = useStyle(styles);
  const { accentSub, secondary } = useTheme();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[style.row, { paddingTop: top }]}>
      <View style={style.tabs}>
        <TabBar
          {...bar}
          direction={useRightToLeft() ? 'rtl' : 'ltr'}
          scrollEnabled
          pressColor="transparent"
          activeColor={accentSub}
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
          contentContainerStyle={style.content}
        />
      </View>
      <View style={style.tools}>{children}</View>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', backgroundColor: t.isDark ? t.bgSub : t.bg },
  tabs: { flex: 1 },
  bar: { backgroundColor: 'transparent', elevation: 0, shadowOpacity: 0 },
  content: { paddingStart: 6 },
  tab: { width: 'auto', minHeight: 44, paddingHorizontal: 10 },
  indicator: { height: 2, borderRadius: 2, bottom: 5, backgroundColor: t.accent },
  tools: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingStart: 12, paddingEnd: 16 },
}));
