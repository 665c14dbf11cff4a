/*
 * Centers the brand logo over the chart area and fades it in and out through one shared opacity
 * value, or holds it at a fixed one.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { useStr } from '@/base/texts/translate';
import { BrandMark } from './BrandMark';
import { useBrandSize } from './brandSize';

interface Props {
  /** Whether the logo pulsates. It never does if the user prefers reduced motion. */
  autoPlay: boolean;
  /** Width of the price axis in device pixels. */
  yAxisWidthPixels?: number;
}

/** Pulsating logo while candles are loading. */
export const KlineLoading = ({ autoPlay, yAxisWidthPixels = 0 }: Props) => {
  const st = useStr();
  const size = useBrandSize(yAxisWidthPixels);
  // The hook stands first because `||` would skip it after a true left side, and hooks must run on
  // each render.
  const isStill = useReducedMotion() || !autoPlay;
  const strength = useSharedValue(0.4);
  useEffect(() => {
    const pulse = withTiming(1, { duration: 700, easing: Easing.inOut(Easing.quad) });
    // -1 repeats without end and `true` reverses every other pass: 0.4 to 1 in 700 ms, then back.
    // Setting the plain 0.4 replaces a running animation and so ends the pulse.
    strength.set(isStill ? 0.4 : withRepeat(pulse, -1, true));
  }, [isStill, strength]);
  // Multiplies with the logo's own 0.16, so the visible opacity moves between 0.064 and 0.16.
  const pulsatingStyle = useAnimatedStyle(() => ({ opacity: strength.get() }));
  return (
    <View style={styles.container} pointerEvents="none" role="status" aria-label={st('common_loading')}>
      <Animated.View style={pulsatingStyle}>
        <BrandMark {...size} strength={0.16} />
      </Animated.View>
    </View>
  );
};

const styles = StyleSheet.create({
  container: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
});
