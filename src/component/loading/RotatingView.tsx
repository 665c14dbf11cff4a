/*
 * Runs a looped animation from 0 to 1 and maps it to an angle for the view's transform.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, type ViewStyle } from 'react-native';
import { Constants } from '@/platform/build/constants';

export interface TurningProps {
  /** Milliseconds per turn. */
  turnTime: number;
  style: ViewStyle;
}

/** Rotates endlessly. */
export const RotatingView = ({ turnTime, style }: TurningProps) => {
  // Kept in state so that renders share one value; a new one each time would restart the effect.
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const turning = Animated.loop(
      Animated.timing(turn, {
        toValue: 1,
        duration: turnTime,
        easing: Easing.linear,
        useNativeDriver: Constants.useNativeDriver,
      }),
    );
    turning.start();
    return () => turning.stop();
  }, [turn, turnTime]);
  // 0 and 360 degrees look the same, so the loop's jump back is invisible.
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return <Animated.View style={[style, { transform: [{ rotate }] }]} />;
};
