// Spare: parts for tabs with pages. They belong to the interface of the components, but no page uses them at present.

import type { ComponentProps, ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { type Route, TabBar } from 'react-native-tab-view';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** The container for the pages of tabs. */
export const TabViewPager = ({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) => (
  <View style={style}>{children}</View>
);

interface TopProps<T extends Route> extends Omit<
  ComponentProps<typeof TabBar<T>>,
  'activeColor' | 'inactiveColor'
> {
  activeTintColor?: string;
  inactiveTintColor?: string;
}

/** The tab bar above the pages. */
export const TabBarTop = <T extends Route>(props: TopProps<T>) => {
  const { activeTintColor, inactiveTintColor, style, ...bar } = props;
  const ownStyle = useStyle(styles);
  const theme = useTheme();
  return (
    <TabBar
      direction={useRightToLeft() ? 'rtl' : 'ltr'}
      pressColor="transparent"
      {...bar}
      activeColor={activeTintColor ?? theme.accent}
      inactiveColor={inactiveTintColor ?? theme.secondary}
      indicatorStyle={ownStyle.indicator}
      style={[ownStyle.top, style]}
    />
  );
};

const styles = createStyles((t) => ({
  top: {
    backgroundColor: t.bg,
    elevation: 0,
    shadowOpacity: 0,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  indicator: { height: 2, backgroundColor: t.accent },
}));
