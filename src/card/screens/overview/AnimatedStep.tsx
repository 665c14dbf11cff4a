import { memo, useEffect } from 'react';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

interface Props {
  active: boolean;
  /** Colour of the bar. Default: gold. */
  color?: string;
}

const options = { duration: 300, reduceMotion: ReduceMotion.System };

/** Mark of a carousel. The active one is longer, and fades only after it has shrunk. */
export const AnimatedStep = memo(({ active, color = '#FFE3B6' }: Props) => {
  const progress = useSharedValue(active ? 1 : 0);
  useEffect(() => {
    progress.set(withTiming(active ? 1 : 0, options));
  }, [active, progress]);
  const animatedSize = useAnimatedStyle(() => ({
    width: 4 + 12 * progress.get(),
    opacity: progress.get() > 0 ? 1 : 0.8,
  }));
  return <Animated.View style={[{ height: 1, borderRadius: 4, backgroundColor: color }, animatedSize]} />;
});
AnimatedStep.displayName = 'AnimatedStep';
