import { StyleSheet, View, type ViewStyle } from 'react-native';
import type { TurningProps } from './TurningView';

/**
 * Browsers turn it by themselves: an `Animated` view is drawn by React, and each frame would put off the very page that
 * is waited for.
 */
export const TurningView = ({ turnTime, style }: TurningProps) => (
  <View style={[style, styles.turning, { animationDuration: `${turnTime}ms` } as ViewStyle]} />
);

const styles = StyleSheet.create({
  turning: {
    animationKeyframes: { '0%': { transform: 'rotate(0deg)' }, '100%': { transform: 'rotate(360deg)' } },
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as ViewStyle,
});
