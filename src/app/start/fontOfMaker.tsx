import type { ComponentType } from 'react';
import type { TextProps } from 'react-native';

/** Phones whose own default typeface cuts off the ends of bold texts, with one that doesn't. */
const fonts = new Map([
  ['OnePlus', 'Slate'],
  ['Oppo', 'Roboto'],
  ['LG', 'Roboto'],
  ['Xiaomi', 'Roboto'],
]);
export const fontOfMaker = (manufacturer: string): string | undefined => fonts.get(manufacturer);

/** The same text, in another typeface wherever its style names none. */
export const withFont = (Plain: ComponentType<TextProps>, fontFamily: string) => {
  const font = { fontFamily };
  return function Text({ style, ...props }: TextProps) {
    return <Plain {...props} style={[font, style]} />;
  };
};
