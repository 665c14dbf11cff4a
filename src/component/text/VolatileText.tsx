import type { ReactNode } from 'react';
import { Text, type TextProps } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props extends Pick<TextProps, 'style' | 'maxFontSizeMultiplier'> {
  value: number | string;
  children?: ReactNode;
}

/** A text in the colour of a gain or of a loss; what isn't known is neither. */
export const VolatileText = ({ value, children, style, ...text }: Props) => {
  const { increase, decrease, secondary } = useTheme();
  const known = Number(value) >= 0 ? increase : decrease;
  return (
    <Text {...text} style={[{ color: Number.isNaN(Number(value)) ? secondary : known }, style]}>
      {children ?? value}
    </Text>
  );
};
