// Spare: not used by any page at present.

import { Text, type TextProps, type TextStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';

interface Props extends TextProps {
  textAlign?: TextStyle['textAlign'];
}

export const CustomText = ({ textAlign, style, ...props }: Props) => {
  const { accent: color } = useTheme();
  return <Text {...props} style={[{ color, textAlign }, style]} />;
};

/** Colour for a positive or negative value. Undefined if `enabled` is false. */
export const getVolatileTextStyle = (value: number | string, theme: Theme, enabled = true) =>
  enabled ? { color: Number(value) < 0 ? theme.decrease : theme.increase } : undefined;

/** Converts digits to their full-width form. */
export const toFullWidthDigits = (text?: string | number): string =>
  text ? String(text).replace(/\d/g, (digit) => String.fromCharCode(digit.charCodeAt(0) + 65_248)) : '';

/** Pads a number to two digits: 7 becomes "07". */
export const padNumber = (value: number): string => {
  if (Number.isNaN(Number(value))) return '--';
  return value < 10 ? `0${value}` : String(value);
};

export const StyleUtils = {
  /** Converts "#FF7028" and 0.9 to "rgba(255, 112, 40, 0.9)". */
  hex2rgba: (hex: string, alpha: number): string => {
    const digits = hex.replace('#', '');
    const pairs = digits.length === 3 ? [...digits].map((digit) => digit + digit) : digits.match(/../g);
    const [red, green, blue] = (pairs ?? []).map((pair) => Number.parseInt(pair, 16));
    return `rgba(${red}, ${green}, ${blue}, ${alpha})`;
  },
};

/** Adds an opacity from 0 to 1 to a colour: "#FF7028" and 0.5 become "#FF70287f". */
export const transparentColor = (color: string, alpha: number): string =>
  color +
  Math.floor(alpha * 255)
    .toString(16)
    .padStart(2, '0');

/** Returns the first value in the dark theme and the second in the light one. */
export const returnByTheme = <T,>(theme: Pick<Theme, 'isDark'>, [dark, light]: readonly [T, T]): T =>
  theme.isDark ? dark : light;

/** For styles that change with each render. Use `createStyles` for all others. */
export const useStyleCreator = <S,>(creator: (theme: Theme) => S): S => creator(useTheme());

/** Matches a number: digits with optional decimals and an optional minus sign. */
export const regPos = /^-?\d+(\.\d+)?$/;
