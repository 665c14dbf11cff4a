/*
 * Draws a bar that is filled by time alone: one animated value runs up to 0.9 and is mapped to the
 * width of the inner bar. Nothing here knows the outcome of the request, so the parent has to
 * replace this view when the response arrives.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useReducedMotion } from '@/platform/device/reducedMotion';

/** Progress bar while a bonus is collected. It stops at 90%, as the server may reject the request. `duration`: milliseconds. */
export const CollectingView = ({ duration = 3000 }: { duration?: number }) => {
  const st = useStr();
  const style = useStyle(styles);
  const isMotionReduced = useReducedMotion();
  // The initializer runs once, so a rerender doesn't reset the bar. With reduced motion the value
  // starts at its target, and the bar stands still.
  const [progress] = useState(() => new Animated.Value(isMotionReduced ? 0.9 : 0));
  useEffect(() => {
    // The native driver can't animate a width, so this runs in JavaScript.
    const running = Animated.timing(progress, {
      toValue: 0.9,
      duration,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    });
    running.start();
    return () => running.stop();
  }, [progress, duration]);
  const width = progress.interpolate({ inputRange: [0, 1], outputRange: ['0%', '100%'] });
  return (
    <View role="status" style={style.column}>
      <Text style={style.text}>{`${st('bot_bonus_collecting')}...`}</Text>
      <View style={style.bar}>
        <Animated.View style={[style.filledBar, { width }]} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { gap: 12 },
  text: { ...font.body, color: t.secondary },
  bar: { height: 4, borderRadius: 2, backgroundColor: t.divider, overflow: 'hidden' },
  filledBar: { height: 4, borderRadius: 2, backgroundColor: t.green },
}));
