import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props {
  value: number | string;
  children?: ReactNode;
  style?: StyleProp<TextStyle>;
}

/** A text in the colour of a gain or of a loss; what isn't known is neither. */
export const VolatileText = ({ value, children, style }: Props) => {
  const { increase, decrease, secondary } = useTheme();
  const known = Number(value) >= 0 ? increase : decrease;
  return (
    <Text style={[{ color: Number.isNaN(Number(value)) ? secondary : known }, style]}>
      {children ?? value}
    </Text>
  );
};
