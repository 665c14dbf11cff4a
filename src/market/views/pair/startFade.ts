import { Animated, Easing, type View } from 'react-native';

interface Fade {
  /** Falls for a moment, from 1 to 0.5. */
  opacity: Animated.Value;
  /** What darkens the change. */
  view: View | null;
  /** How dark that gets in browsers. */
  shade: number;
}

const step = (value: Animated.Value, toValue: number, duration: number) =>
  Animated.timing(value, {
    toValue,
    duration,
    easing: Easing.linear,
    isInteraction: false,
    useNativeDriver: true,
  });

/** Lets a change fade, and gives the way to end that at once. */
export const startFade = ({ opacity }: Fade): (() => void) => {
  const fade = Animated.sequence([step(opacity, 0.5, 400), step(opacity, 0.5, 100), step(opacity, 1, 500)]);
  fade.start();
  return () => fade.stop();
};
