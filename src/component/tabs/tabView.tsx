import type { ComponentProps, ReactNode } from 'react';
import { Platform, type StyleProp, Text, type TextProps, View, type ViewStyle } from 'react-native';
import { type Route, TabBar, TabView as Pages, type TabViewProps } from 'react-native-tab-view';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { Constants } from '@/platform/constants';

/**
 * What is only hidden can still be scrolled to: browsers do so for whatever gets the focus, and would leave the pages
 * standing askew.
 */
const cutOff = { flex: 1, overflowX: 'clip', overflowY: 'clip' };

/** Pages side by side, which follow the finger. */
export const TabView = <T extends Route>({ style, ...props }: TabViewProps<T>) => (
  <Pages
    direction={useRightToLeft() ? 'rtl' : 'ltr'}
    {...props}
    style={[Platform.OS === 'web' && cutOff, style]}
  />
);

interface ItemProps extends Omit<TextProps, 'style'> {
  tabKey: string;
  title: string;
  onSelect?: (key: string) => void;
  selected: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A tab in the shape of a pill. */
export const NewTabBarItem = ({ tabKey, title, onSelect, selected, style, ...text }: ItemProps) => {
  const own = useStyle(styles);
  return (
    <TouchableOpacity
      role="tab"
      aria-selected={selected}
      activeOpacity={1}
      hitSlop={{ top: 9, bottom: 9 }}
      onPress={() => onSelect?.(tabKey)}
      style={[own.pill, selected && own.selected, style]}
    >
      <Text maxFontSizeMultiplier={1.2} {...text} style={[own.title, selected && own.selectedTitle]}>
        {title}
      </Text>
    </TouchableOpacity>
  );
};

/** The room around the pages of tabs. */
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

/** The tabs above the pages that they open. */
export const TabBarTop = <T extends Route>(props: TopProps<T>) => {
  const { activeTintColor, inactiveTintColor, style, ...bar } = props;
  const own = useStyle(styles);
  const theme = useTheme();
  return (
    <TabBar
      direction={useRightToLeft() ? 'rtl' : 'ltr'}
      pressColor="transparent"
      {...bar}
      activeColor={activeTintColor ?? theme.accent}
      inactiveColor={inactiveTintColor ?? theme.secondary}
      indicatorStyle={own.indicator}
      style={[own.top, style]}
    />
  );
};

const styles = createStyles((t) => ({
  pill: {
    height: 28,
    justifyContent: 'center',
    paddingHorizontal: 10,
    borderRadius: 14,
    borderWidth: 0.5,
    borderColor: t.frame,
  },
  selected: { borderColor: t.accent, backgroundColor: t.accent },
  title: { fontSize: 12, lineHeight: 16, fontWeight: Constants.bold_600, color: t.secondary },
  // White on white ink can't be read in the dark theme.
  selectedTitle: { color: t.isDark ? '#121317' : t.whiteFont },
  top: {
    backgroundColor: t.bg,
    elevation: 0,
    shadowOpacity: 0,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  indicator: { height: 2, backgroundColor: t.accent },
}));
