/*
 * Draws a bar whose filled part glides to the current step's share of all steps. A change of
 * `step` or `count` starts an animation towards the new share, and assistive technology gets the
 * plain step number.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useReducedMotion } from '@/platform/device/reducedMotion';

interface Props {
  label: string;
  /** Current step, counted from 1. The bar is full during the last one. */
  step: number;
  count: number;
}

/** Progress in a series of steps. */
export const StepBar = ({ label, step, count }: Props) => {
  const style = useStyle(styles);
  // With reduced motion, the bar jumps to its new width.
  const duration = useReducedMotion() ? 0 : 600;
  // Kept in state so that each animation starts from the width reached so far. The first one
  // starts from 0.
  const [fraction] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // Step 2 of 4 ends at 0.5, which is a width of 50%. The native driver can't animate `width`.
    Animated.timing(fraction, {
      toValue: step / count,
      duration,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start();
  }, [fraction, step, count, duration]);
  const width = fraction.interpolate({ inputRange: [0, 1], outputRange: ['0%', '100%'] });
  return (
    <View
      role="progressbar"
      aria-label={label}
      aria-valuenow={step}
      aria-valuemin={0}
      aria-valuemax={count}
      style={style.bar}
    >
      <Animated.View style={[style.completed, { width }]} />
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { height: 4, borderRadius: 2, backgroundColor: t.divider, overflow: 'hidden' },
  completed: { height: 4, borderRadius: 2, backgroundColor: t.accent },
}));
