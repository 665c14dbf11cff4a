import { useEffect } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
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
  /** Where the bar begins. */
  from: 'left' | 'right';
  style?: StyleProp<ViewStyle>;
}

/** The same bar, which glides to each new length. It fills its row and is only drawn shorter: nothing is laid out anew. */
export const AnimatedPoppleView = ({ scale, from, style }: Props) => {
  const length = useSharedValue(scale);
  useEffect(() => {
    length.set(
      withTiming(scale, { duration: 500, easing: Easing.linear, reduceMotion: ReduceMotion.System }),
    );
  }, [length, scale]);
  const drawn = useAnimatedStyle(() => ({ transform: [{ scaleX: length.get() }] }));
  return <Animated.View style={[StyleSheet.absoluteFill, style, { transformOrigin: from }, drawn]} />;
};
