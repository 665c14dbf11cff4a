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
  /** Bring their own ground: the gradient lies below them. */
  children: ReactNode;
}

/** Milliseconds for the colours to come round once. */
const round = 8000;

/** A box in whose border several colours flow, slowly. */
export const GradientStreamingBorder = ({
  colors = gold.shine,
  borderWidth = 1,
  borderRadius = 12,
  style,
  children,
}: Props) => {
  const id = useId();
  const [width, setWidth] = useState(0);
  const share = useSharedValue(0);
  const isStill = useReducedMotion();
  const isFlowing = usePageActive() && !isStill;
  useEffect(() => {
    if (!isFlowing) return undefined;
    share.set(withRepeat(withTiming(1, { duration: round, easing: Easing.linear }), -1));
    return () => cancelAnimation(share);
  }, [isFlowing, share]);
  const flow = useAnimatedStyle(() => ({ transform: [{ translateX: -width * share.get() }] }));
  // Twice the same, end to end: nobody sees where it begins anew.
  const [first = 'transparent'] = colors;
  const once = colors.at(-1) === first ? colors : [...colors, first];
  const stops = stopsOf([...once, ...once.slice(1)]);
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => setWidth(layout.width)}
      style={[{ borderRadius, padding: borderWidth, overflow: 'hidden' }, style]}
    >
      {/* Twice as wide as this one, and not as the room that phones would reckon by. */}
      <View aria-hidden style={StyleSheet.absoluteFill}>
        <Animated.View style={[own.ground, flow]}>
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

const own = StyleSheet.create({
  ground: { position: 'absolute', top: 0, bottom: 0, left: 0, width: '200%' },
});
