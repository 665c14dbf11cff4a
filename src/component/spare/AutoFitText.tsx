// Spare: not used by any page at present.

import { Text, type TextProps } from 'react-native';
import { getFitFontSize } from '@/component/text/getFitFontSize';

interface Props extends Omit<TextProps, 'children'> {
  textWidth: number;
  maxFontSize: number;
  children: string | number;
}

/** A single-line text that shrinks to fit its width. */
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
