import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Route, TabBarProps } from 'react-native-tab-view';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LineTabBar } from './LineTabBar';

interface Props<T extends Route> extends TabBarProps<T> {
  /** At the end of the bar. */
  children: ReactNode;
}

/** The markets side by side, and what can be done with all of them. */
export const MarketTabBar = <T extends Route>({ children, ...bar }: Props<T>) => {
  const style = useStyle(styles);
  const { accentSub } = useTheme();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[style.row, { paddingTop: top }]}>
      <View style={style.tabs}>
        <LineTabBar
          {...bar}
          activeColor={accentSub}
          tabStyle={style.tab}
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
  content: { paddingStart: 2 },
  tab: { paddingHorizontal: 10 },
  tools: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingStart: 12, paddingEnd: 16 },
}));
