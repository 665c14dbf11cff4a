import { Text, type TextProps } from 'react-native';

/** The size at which so many characters fit. */
export const getFitFontSize = (width: number, characters: number, maxFontSize: number): number =>
  Math.min(width / characters, maxFontSize);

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
