/*
 * Text in the theme's accent colour, where `style` comes last and can therefore override both the
 * colour and `textAlign`.
 */
import { Text, type TextProps, type TextStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props extends TextProps {
  textAlign?: TextStyle['textAlign'];
}

export const CustomText = ({ textAlign, style, ...props }: Props) => {
  const { accent: color } = useTheme();
  return <Text {...props} style={[{ color, textAlign }, style]} />;
};
