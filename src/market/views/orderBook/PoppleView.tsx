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
  /** From 0 to 1. */
  scale: number;
  /** Of the bar: its colour, and the side where it begins. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A bar behind a row that says how much waits there. */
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
  /** From 0 to 1. */
  scale: number;
  /** Where the bar begins. */
  from: 'left' | 'right';
  style?: StyleProp<ViewStyle>;
}

/** The same bar, which glides to each new length. It fills its row and is only drawn shorter: nothing is laid out anew. */
export const AnimatedPoppleView = ({ scale, from, style }: AnimatedPoppleViewProps) => {
  const length = useSharedValue(scale);
  useEffect(() => {
    length.set(
      withTiming(scale, { duration: 500, easing: Easing.linear, reduceMotion: ReduceMotion.System }),
    );
  }, [length, scale]);
  const drawn = useAnimatedStyle(() => ({ transform: [{ scaleX: length.get() }] }));
  return <Animated.View style={[StyleSheet.absoluteFill, style, { transformOrigin: from }, drawn]} />;
};
