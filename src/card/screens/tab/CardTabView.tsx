/*
 * Draws swipeable pages under a tab bar of its own, while the selected index stays with the
 * parent. Taps on a tab and `onIndexChange` of the `TabView` both end in `onShow`, and the new
 * index comes back as `shown`. The animated `position` runs from the `TabView` through the bar
 * into each item, so that the label colors and the indicator follow a swipe between the pages. The
 * bar has to measure its items before it can place the indicator.
 */
import { memo, type ReactNode, useState } from 'react';
import { Animated, type LayoutChangeEvent, useWindowDimensions, View } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TabView } from '@/component/tabs/tabView';

/**
 * The key must be unique among the tabs, as it identifies the page, the item in the bar and its
 * measured width.
 */
export interface CardTabRoute {
  /** Stored as the user's selection. */
  key: string;
  title: string;
}
/** Position of the pages, counted in pages. Follows the finger. */
type Position = Animated.AnimatedInterpolation<number>;

interface ItemProps {
  item: CardTabRoute;
  index: number;
  progress: Position;
  isShown: boolean;
  onPress: (index: number) => void;
  onLayout: (index: number, event: LayoutChangeEvent) => void;
  theme: Theme;
}

export const TabItem = memo(({ item, index, progress, isShown, onPress, onLayout, theme }: ItemProps) => {
  const style = useStyle(styles);
  // The label is fully accented at its own page and fades to secondary one page away. For index 1,
  // a position of 0.5 gives a color halfway between the two, and `clamp` keeps it secondary at
  // position 3.
  const color = progress.interpolate({
    inputRange: [index - 1, index, index + 1],
    outputRange: [theme.secondary, theme.accent, theme.secondary],
    extrapolate: 'clamp',
  });
  return (
    <TouchableOpacity
      role="tab"
      aria-selected={isShown}
      hitSlop={{ top: 4, bottom: 4 }}
      onPress={() => onPress(index)}
      onLayout={(event) => onLayout(index, event)}
      style={style.item}
    >
      <Animated.Text style={[style.label, { color }]}>{item.title}</Animated.Text>
    </TouchableOpacity>
  );
});
TabItem.displayName = 'TabItem';

/**
 * Used by the style and by the calculation of the positions. The same goes for `gap`, so the
 * indicator stays centered if either is changed here.
 */
const indicatorWidth = 12;
const gap = 16;

interface BarProps {
  tabs: readonly CardTabRoute[];
  shown: number;
  progress: Position;
  onPress: (index: number) => void;
}

const TabBar = ({ tabs, shown, progress, onPress }: BarProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  // `translateX` isn't mirrored, but `start: 0` is: from right to left, the indicator starts at
  // the right edge and needs negative offsets.
  const direction = useRightToLeft() ? -1 : 1;
  // By key of the tab. Positions are calculated from the widths, as `onLayout` isn't called when a new tab only moves the others.
  const [widths, setWidths] = useState<Partial<Record<string, number>>>({});
  // Several items can report their width before the next render, so each one is merged into the
  // current state rather than into `widths` of this render.
  const measure = (key: string, { nativeEvent: { layout } }: LayoutChangeEvent) =>
    setWidths((current) => ({ ...current, [key]: layout.width }));
  // Tabs without a width are dropped, which makes the list shorter than `tabs`. Its indexes match
  // those of the tabs only if `isMeasured` is true.
  const knownWidths = tabs.flatMap(({ key }) => widths[key] ?? []);
  const isMeasured = knownWidths.length === tabs.length;
  // Offset that centers the indicator below each tab: half of the remaining width, plus the widths
  // and gaps of the tabs before it. Widths of 40 and 60 give (40 - 12) / 2 = 14 and 24 + 40 + 16 =
  // 80. The indicator needs two or more of them, as an interpolation can't be made from a single
  // point.
  const indicatorPositions = knownWidths.map((width, index) =>
    knownWidths
      .slice(0, index)
      .reduce((sum, previousWidth) => sum + previousWidth + gap, (width - indicatorWidth) / 2),
  );
  return (
    <View role="tablist" style={style.bar}>
      {tabs.map((item, index) => (
        <TabItem
          key={item.key}
          {...{ item, index, progress, onPress, theme }}
          isShown={index === shown}
          onLayout={(_, event) => measure(item.key, event)}
        />
      ))}
      {isMeasured && indicatorPositions.length > 1 && (
        <Animated.View
          style={[
            style.indicator,
            {
              transform: [
                {
                  translateX: progress.interpolate({
                    inputRange: indicatorPositions.map((_, index) => index),
                    outputRange: indicatorPositions.map((offset) => direction * offset),
                    extrapolate: 'clamp',
                  }),
                },
              ],
            },
          ]}
        />
      )}
    </View>
  );
};

interface Props {
  tabs: readonly CardTabRoute[];
  shown: number;
  onShow: (index: number) => void;
  renderScene: (route: CardTabRoute, isShown: boolean) => ReactNode;
  /** Shown at the end of the tab bar. */
  end?: ReactNode;
}

/** Tabs for the kinds of payment cards, such as Visa. Their pages can be swiped, and are rendered when first opened. */
export const CardTabView = ({ tabs, shown, onShow, renderScene, end }: Props) => {
  const style = useStyle(styles);
  const { width } = useWindowDimensions();
  // A scene only receives its route, so it is compared by key with the shown tab. The routes are
  // copied because `tabs` is read-only.
  return (
    <TabView
      navigationState={{ index: shown, routes: [...tabs] }}
      onIndexChange={onShow}
      initialLayout={{ width }}
      lazy
      renderScene={({ route }) => renderScene(route, route.key === tabs[shown]?.key)}
      renderTabBar={({ position }) => (
        <View style={style.top}>
          <TabBar tabs={tabs} shown={shown} progress={position} onPress={onShow} />
          {end}
        </View>
      )}
    />
  );
};

const styles = createStyles((t) => ({
  // As high as the button in `end`, which only appears with the first card.
  top: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  bar: { height: 36, flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap },
  item: { height: 36, justifyContent: 'center' },
  label: { ...font.body, fontWeight: '500' },
  indicator: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    width: indicatorWidth,
    height: 2,
    borderRadius: 1,
    backgroundColor: t.accent,
  },
}));
