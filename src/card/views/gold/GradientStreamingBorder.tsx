import { type ReactNode, useEffect, useId, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { usePageActive } from '@/base/activity/usePageActive';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { gold } from './gold';
import { stopsOf } from './stops';

interface Props {
  colors?: readonly string[];
  borderWidth?: number;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
  /** Must have an opaque background, as the gradient is behind them. */
  children: ReactNode;
}

/** Duration of one cycle in milliseconds. */
const cycleDuration = 8000;

/** Box with a border whose colours slowly move. */
export const GradientStreamingBorder = ({
  colors = gold.shine,
  borderWidth = 1,
  borderRadius = 12,
  style,
  children,
}: Props) => {
  const id = useId();
  const [width, setWidth] = useState(0);
  const progress = useSharedValue(0);
  const isMotionReduced = useReducedMotion();
  const isFlowing = usePageActive() && !isMotionReduced;
  useEffect(() => {
    if (!isFlowing) return undefined;
    // `withRepeat` returns to the value at which it was started. After a pause, that would be in the middle of a cycle.
    progress.set(0);
    progress.set(withRepeat(withTiming(1, { duration: cycleDuration, easing: Easing.linear }), -1));
    return () => cancelAnimation(progress);
  }, [isFlowing, progress]);
  const flow = useAnimatedStyle(() => ({ transform: [{ translateX: -width * progress.get() }] }));
  // Repeat the colours once, so that the start of the next cycle isn't visible.
  const [firstColor = 'transparent'] = colors;
  const closedCycle = colors.at(-1) === firstColor ? colors : [...colors, firstColor];
  const stops = stopsOf([...closedCycle, ...closedCycle.slice(1)]);
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => setWidth(layout.width)}
      style={[{ borderRadius, padding: borderWidth, overflow: 'hidden' }, style]}
    >
      {/* The gradient's 200% refer to this extra view. Without it, phones would use the width of another parent. */}
      <View aria-hidden style={StyleSheet.absoluteFill}>
        <Animated.View style={[styles.gradient, flow]}>
          <Svg style={StyleSheet.absoluteFill} width="100%" height="100%">
            <Defs>
              <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
                {stops.map(({ color, offset }) => (
                  <Stop key={offset} offset={offset} stopColor={color} />
                ))}
              </LinearGradient>
            </Defs>
            <Rect width="100%" height="100%" fill={`url(#${id})`} />
          </Svg>
        </Animated.View>
      </View>
      <View style={{ borderRadius: borderRadius - borderWidth, overflow: 'hidden' }}>{children}</View>
    </View>
  );
};

const styles = StyleSheet.create({
  gradient: { position: 'absolute', top: 0, bottom: 0, left: 0, width: '200%' },
});
