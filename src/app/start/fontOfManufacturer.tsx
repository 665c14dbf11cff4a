import type { ComponentType } from 'react';
import type { TextProps } from 'react-native';

/** Fonts for phones whose default font cuts off the end of bold texts. */
const fonts = new Map([
  ['OnePlus', 'Slate'],
  ['Oppo', 'Roboto'],
  ['LG', 'Roboto'],
  ['Xiaomi', 'Roboto'],
]);
export const fontOfManufacturer = (manufacturer: string): string | undefined => fonts.get(manufacturer);

/** Creates a version of `Text` with another default font. */
export const withFont = (Plain: ComponentType<TextProps>, fontFamily: string) => {
  const font = { fontFamily };
  return function Text({ style, ...props }: TextProps) {
    return <Plain {...props} style={[font, style]} />;
  };
};
