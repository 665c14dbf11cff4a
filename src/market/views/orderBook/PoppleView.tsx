import { type ReactNode, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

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

/** The bar alone, which covers its parent at `scale` 1. Animates its length by a transform, which needs no layout. */
export const AnimatedPoppleView = ({ scale, from, style }: AnimatedPoppleViewProps) => {
  const length = useSharedValue(scale);
  useEffect(() => {
    length.set(
      withTiming(scale, { duration: 500, easing: Easing.linear, reduceMotion: ReduceMotion.System }),
    );
  }, [length, scale]);
  const animatedStyle = useAnimatedStyle(() => ({ transform: [{ scaleX: length.get() }] }));
  return <Animated.View style={[StyleSheet.absoluteFill, style, { transformOrigin: from }, animatedStyle]} />;
};
