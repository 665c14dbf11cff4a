import { memo, useEffect } from 'react';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

interface Props {
  active: boolean;
  /** Of the bar: gold, unless the page has its own. */
  color?: string;
}

const options = { duration: 300, reduceMotion: ReduceMotion.System };

/** One of several marks in a row. The one that counts is long, and keeps its colour until it is short again. */
export const AnimatedStep = memo(({ active, color = '#FFE3B6' }: Props) => {
  const share = useSharedValue(active ? 1 : 0);
  useEffect(() => {
    share.set(withTiming(active ? 1 : 0, options));
  }, [active, share]);
  const grown = useAnimatedStyle(() => ({
    width: 4 + 12 * share.get(),
    opacity: share.get() > 0 ? 1 : 0.8,
  }));
  return <Animated.View style={[{ height: 1, borderRadius: 4, backgroundColor: color }, grown]} />;
});
AnimatedStep.displayName = 'AnimatedStep';
