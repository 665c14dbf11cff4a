/*
 * Plays a single transition from one amount to another when the component mounts. One shared
 * value, `progress`, runs from 0 to 1 and drives both styles, so the two amounts can't get out of
 * step.
 */
import { memo, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { useNum } from '@/base/texts/numbers';
import { gold } from '@/card/views/gold/gold';
import { GradientStrokeText } from '@/card/views/gold/GradientStrokeText';

interface Props {
  /** Limits of a normal card and of this card, in USDT. */
  from?: number;
  to?: number;
}

/** Animates an increased limit: the old amount moves up and fades out, the new one replaces it. */
export const AnimateQuote = memo(({ from = 1000, to = 50_000 }: Props) => {
  const num = useNum();
  const progress = useSharedValue(0);
  useEffect(() => {
    const easing = Easing.inOut(Easing.cubic);
    // Starts after 600 ms and ends at 1500 ms. With reduced motion set in the system, it goes
    // straight to the final state.
    progress.set(withDelay(600, withTiming(1, { duration: 900, easing, reduceMotion: ReduceMotion.System })));
  }, [progress]);
  const disappearing = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), [0, 0.5], [0.6, 0], 'clamp'),
    transform: [{ translateY: -28 * progress.get() }],
  }));
  // Fades in from 0.35, before the old amount is gone at 0.5, so the stage is never empty.
  const appearing = useAnimatedStyle(() => ({
    opacity: interpolate(progress.get(), [0.35, 1], [0, 1], 'clamp'),
    transform: [{ translateY: 24 * (1 - progress.get()) }, { scale: 0.8 + 0.2 * progress.get() }],
  }));
  // Screen readers get one image named by the new amount; both moving texts are hidden from them.
  return (
    <Animated.View role="img" aria-label={num(to)} style={styles.stage}>
      <Animated.Text aria-hidden style={[styles.small, disappearing]}>
        {num(from)}
      </Animated.Text>
      <Animated.View aria-hidden style={appearing}>
        <GradientStrokeText text={num(to)} colors={gold.shine} style={styles.large} />
      </Animated.View>
    </Animated.View>
  );
});
AnimateQuote.displayName = 'AnimateQuote';

/**
 * `small` is positioned absolutely, so the old amount takes no space and the new one stays
 * centred.
 */
const styles = StyleSheet.create({
  stage: { width: '100%', height: 72, alignItems: 'center', justifyContent: 'center' },
  small: { position: 'absolute', fontSize: 20, fontWeight: '300', color: gold.text },
  large: { fontSize: 48, lineHeight: 64, fontWeight: '600' },
});
