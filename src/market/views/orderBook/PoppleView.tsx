import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { useReducedMotion } from '@/platform/device/reducedMotion';

interface Props {
  /** Length of the bar, from 0 to 1. */
  scale: number;
  /** Style of the bar: its colour, and the side where it starts. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A row with a bar in the background that shows the quantity up to this price. */
export const PoppleView = ({ scale, style, children }: Props) => (
  <View style={styles.row}>
    <View style={[styles.bar, { width: `${Math.round(scale * 100)}%` }, style]} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  bar: { position: 'absolute', top: 0, bottom: 0 },
});

interface AnimatedPoppleViewProps {
  /** Length of the bar, from 0 to 1. */
  scale: number;
  /** Side where the bar starts. */
  from: 'left' | 'right';
  style?: StyleProp<ViewStyle>;
}

/**
 * The bar alone, which covers its parent at `scale` 1. A CSS transition animates its length: browsers and phones run it by
 * themselves, without JavaScript for each frame.
 */
export const AnimatedPoppleView = ({ scale, from, style }: AnimatedPoppleViewProps) => {
  const duration = useReducedMotion() ? 0 : 500;
  const bar = {
    transform: [{ scaleX: scale }],
    transformOrigin: from,
    // Keeps a layer for each bar. Browsers would otherwise create and paint it again for each change.
    willChange: 'transform',
    transitionProperty: 'transform',
    transitionDuration: duration,
    transitionTimingFunction: 'linear',
  } as const;
  return <Animated.View style={[StyleSheet.absoluteFill, style, bar]} />;
};
