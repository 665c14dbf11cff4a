import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';

interface Props {
  style: StyleProp<TextStyle>;
  children: ReactNode;
}

/** Without this height, texts limited to one line clip taller glyphs such as "É". */
const tallLine = { lineHeight: 24 };

/** The page title in the header bar. Its size is limited, as the bar doesn't grow with the font size. */
export const PageTitle = ({ style, children }: Props) => (
  <Text role="heading" aria-level={1} numberOfLines={1} maxFontSizeMultiplier={1.3} style={[tallLine, style]}>
    {children}
  </Text>
);
