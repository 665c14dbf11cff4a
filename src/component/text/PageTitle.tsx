import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';

interface Props {
  style: StyleProp<TextStyle>;
  children: ReactNode;
}

/** One line cuts off what is higher, as the accent of "É". */
const room = { lineHeight: 24 };

/** A page's own name in the bar above it, which is no higher where letters are large. */
export const PageTitle = ({ style, children }: Props) => (
  <Text role="heading" aria-level={1} numberOfLines={1} maxFontSizeMultiplier={1.3} style={[room, style]}>
    {children}
  </Text>
);
