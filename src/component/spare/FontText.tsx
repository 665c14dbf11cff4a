// Spare: not used by any page at present.

import type { ReactNode } from 'react';
import { Platform, type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';

type ColorKey = { [Key in keyof Theme]: Theme[Key] extends string ? Key : never }[keyof Theme];

interface Props {
  fontFamily?: 'regular' | 'medium';
  color?: string;
  fontSize?: number;
  textAlign?: TextStyle['textAlign'];
  lineHeight?: number;
  numberOfLines?: number;
  /** Uses the colour of a gain or a loss, depending on the value below. */
  useRiseAndFallColor?: boolean;
  judgeRiseAndFallColorValue?: number;
  /** The name of a theme colour. */
  textThemeColorKey?: ColorKey;
  style?: StyleProp<TextStyle>;
  children?: ReactNode;
}

const mediumWeight = Platform.OS === 'android' ? 'bold' : '500';

/** A text with a colour from the theme, or from the sign of a number. */
export const FontText = ({ fontFamily = 'regular', color = 'black', fontSize = 16, ...props }: Props) => {
  const { textAlign = 'auto', lineHeight, useRiseAndFallColor, judgeRiseAndFallColorValue = 0 } = props;
  const { textThemeColorKey, style, numberOfLines, children } = props;
  const theme = useTheme();
  const { fontWeight } = StyleSheet.flatten(style) ?? {};
  // The medium weight also replaces the bold one of a `style`.
  const isMedium = fontFamily === 'medium' || fontWeight === '500' || fontWeight === '700';
  return (
    <Text
      numberOfLines={numberOfLines}
      style={[
        { color, fontSize, textAlign, lineHeight },
        useRiseAndFallColor && {
          color: judgeRiseAndFallColorValue >= 0 ? theme.increase : theme.decrease,
        },
        textThemeColorKey && { color: theme[textThemeColorKey] },
        style,
        isMedium && { fontWeight: mediumWeight },
      ]}
    >
      {children}
    </Text>
  );
};
