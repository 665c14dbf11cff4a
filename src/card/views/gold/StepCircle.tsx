/*
 * Draws a step number in a small circle with a gradient border, taking border, thickness and text
 * colour together from one fixed look, picked by a flag.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { gold } from './gold';
import { GradientStreamingBorder } from './GradientStreamingBorder';

const size = 36;

const circleStyles = {
  active: {
    border: ['#D6BCA2', '#92683F', '#92683F', '#FFDAB5', '#D6BCA2'],
    width: 1,
    number: '#FFE0C1',
  },
  inactive: { border: ['#2B2D33', '#2B2D33'], width: 0.5, number: '#5C6068' },
} as const;

interface Props {
  /** Number inside the circle. */
  step: number;
  active: boolean;
}

/** Number of a step on VIP pages. Gold for the current and completed steps. */
export const StepCircle = memo(({ step, active }: Props) => {
  const { border, width, number } = circleStyles[active ? 'active' : 'inactive'];
  // The content gives up the border on both sides: 36 − 2 × 1 = 34 when active, 36 − 2 × 0.5 = 35
  // otherwise. Border included, both make 36.
  return (
    <GradientStreamingBorder colors={border} borderWidth={width} borderRadius={size / 2}>
      <View style={[styles.circle, { width: size - 2 * width, height: size - 2 * width }]}>
        <Text allowFontScaling={false} style={[styles.number, { color: number }]}>
          {step}
        </Text>
      </View>
    </GradientStreamingBorder>
  );
});
// The arrow function passed to `memo` has no name of its own to show in developer tools.
StepCircle.displayName = 'StepCircle';

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', backgroundColor: gold.box },
  number: { fontSize: 16 },
});
