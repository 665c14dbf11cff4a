import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { gold } from './gold';
import { GradientStreamingBorder } from './GradientStreamingBorder';

interface Props {
  style?: StyleProp<ViewStyle>;
  /** Style of the outer view with the border. */
  wrapperStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Dark box with a thin gold border. */
export const GradientBorderCard = ({ style, wrapperStyle, children }: Props) => (
  <GradientStreamingBorder borderRadius={12} style={[{ alignSelf: 'stretch' }, wrapperStyle]}>
    <View style={[{ padding: 16, borderRadius: 11, backgroundColor: gold.box }, style]}>{children}</View>
  </GradientStreamingBorder>
);
