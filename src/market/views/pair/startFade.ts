import { Animated, Easing, type View } from 'react-native';

/** Phones use `opacity`. The other values are for browsers, which use `startFade.web.ts` instead of this file. */
interface Fade {
  /** Animated from 1 to 0.5 and back. */
  opacity: Animated.Value;
  /** The view to darken. */
  view: View | null;
  /** Maximum opacity of the dark layer. */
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

/** Starts the animation that highlights a changed price. Returns a function that stops it. */
export const startFade = ({ opacity }: Fade): (() => void) => {
  const fade = Animated.sequence([step(opacity, 0.5, 400), step(opacity, 0.5, 100), step(opacity, 1, 500)]);
  fade.start();
  return () => fade.stop();
};
