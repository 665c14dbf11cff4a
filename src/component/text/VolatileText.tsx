import type { ReactNode } from 'react';
import { Text, type TextProps } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props extends Pick<TextProps, 'style' | 'maxFontSizeMultiplier'> {
  /** Determines the colour, and is shown if there are no `children`. */
  value: number | string;
  children?: ReactNode;
}

/** Text in the colour of a gain (also for 0) or a loss. An unknown value gets a neutral colour. */
export const VolatileText = ({ value, children, style, ...text }: Props) => {
  const { increase, decrease, secondary } = useTheme();
  const signColor = Number(value) >= 0 ? increase : decrease;
  return (
    <Text {...text} style={[{ color: Number.isNaN(Number(value)) ? secondary : signColor }, style]}>
      {children ?? value}
    </Text>
  );
};
