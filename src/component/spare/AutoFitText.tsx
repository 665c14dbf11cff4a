import { Text, type TextProps } from 'react-native';
import { getFitFontSize } from '@/component/text/getFitFontSize';

// Spare: a piece of the kit that no page shows today.

interface Props extends Omit<TextProps, 'children'> {
  textWidth: number;
  maxFontSize: number;
  children: string | number;
}

/** One text that is never wider than its place. */
export const AutoFitText = ({ textWidth, maxFontSize, children, style, ...props }: Props) => (
  <Text
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={0.05}
    {...props}
    style={[style, { fontSize: getFitFontSize(textWidth, String(children).length, maxFontSize) }]}
  >
    {children}
  </Text>
);
