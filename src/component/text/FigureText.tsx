import { Text, type TextProps } from 'react-native';

/** A number, or a single word, stays whole: on one line, and in smaller letters where its place is narrow. */
export const FigureText = ({ style, ...props }: TextProps) => (
  <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.5} {...props} style={[shrinks, style]} />
);

const shrinks = { flexShrink: 1 } as const;
