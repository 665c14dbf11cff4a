/*
 * Lays out a scrolling `LineTabBar` next to a row of buttons supplied by the caller. A gradient
 * over the end of the tabs blends them into the bar's background.
 */
import { type ReactNode, useId } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import type { Route, TabBarProps } from 'react-native-tab-view';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { FullDrawing } from '@/component/drawing/FullDrawing';
import { LineTabBar } from './LineTabBar';

interface Props<T extends Route> extends TabBarProps<T> {
  /** Buttons at the end of the bar. */
  children: ReactNode;
}

/**
 * Used by both the bar and the fade. With different colours, the fade would show as a strip at the
 * end of the tabs.
 */
const backgroundOf = ({ isDark, bgSub, bg }: Theme) => (isDark ? bgSub : bg);

/** Fades out the last tab, as a hint that the bar scrolls. */
const Fade = () => {
  // A unique id keeps `url(#…)` from finding the gradient of another drawing.
  const id = useId();
  const background = backgroundOf(useTheme());
  // The opaque side has to be at the end of the bar. Left to right, the gradient runs from x 0 to
  // 1; right to left, it runs from 1 to 0, so it is opaque on the left.
  const [from, to] = useRightToLeft() ? [1, 0] : [0, 1];
  return (
    <View pointerEvents="none" style={useStyle(styles).fade}>
      <FullDrawing>
        <Defs>
          <LinearGradient id={id} x1={from} y1="0" x2={to} y2="0">
            <Stop offset="0" stopColor={background} stopOpacity={0} />
            <Stop offset="1" stopColor={background} stopOpacity={1} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </FullDrawing>
    </View>
  );
};

/** Tab bar of the market page, with buttons at the end. */
export const MarketTabBar = <T extends Route>({ children, ...bar }: Props<T>) => {
  const style = useStyle(styles);
  const { accentSub } = useTheme();
  // Added as padding, so the bar's background also fills the space above the tabs.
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
        <Fade />
      </View>
      <View style={style.tools}>{children}</View>
    </View>
  );
};

/**
 * `tab` overrides only the padding of `LineTabBar`, 8 instead of 12.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', backgroundColor: backgroundOf(t) },
  tabs: { flex: 1 },
  // Lets the last tab scroll out of the fade.
  content: { paddingStart: 4, paddingEnd: 12 },
  // Drawn over the tabs.
  fade: { position: 'absolute', end: 0, top: 0, bottom: 0, width: 24, zIndex: 1 },
  tab: { paddingHorizontal: 8 },
  tools: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingStart: 4, paddingEnd: 16 },
}));
