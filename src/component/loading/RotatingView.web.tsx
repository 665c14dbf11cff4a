import { StyleSheet, View, type ViewStyle } from 'react-native';
import type { TurningProps } from './RotatingView';

/** A CSS animation. `Animated` would use JavaScript for each frame, and delay the page that is loading. */
export const RotatingView = ({ turnTime, style }: TurningProps) => (
  <View style={[style, styles.turning, { animationDuration: `${turnTime}ms` } as ViewStyle]} />
);

const styles = StyleSheet.create({
  turning: {
    animationKeyframes: { '0%': { transform: 'rotate(0deg)' }, '100%': { transform: 'rotate(360deg)' } },
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as ViewStyle,
});
