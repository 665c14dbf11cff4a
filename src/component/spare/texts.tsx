import { Text, type TextProps, type TextStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';

// Spare: a piece of the kit that no page shows today.

interface Props extends TextProps {
  textAlign?: TextStyle['textAlign'];
}

export const CustomText = ({ textAlign, style, ...props }: Props) => {
  const { accent: color } = useTheme();
  return <Text {...props} style={[{ color, textAlign }, style]} />;
};

export const getVolatileTextStyle = (value: number | string, theme: Theme, enabled = true) =>
  enabled ? { color: Number(value) < 0 ? theme.decrease : theme.increase } : undefined;

/** Digits as wide as Chinese characters. */
export const toFullWidthDigits = (text?: string | number): string =>
  text ? String(text).replace(/\d/g, (digit) => String.fromCharCode(digit.charCodeAt(0) + 65_248)) : '';

/** A part of a clock: 7 is "07". */
export const padNumber = (value: number): string => {
  if (Number.isNaN(Number(value))) return '--';
  return value < 10 ? `0${value}` : String(value);
};

export const StyleUtils = {
  /** "#FF7028" and 0.9 as "rgba(255, 112, 40, 0.9)". */
  hex2rgba: (hex: string, alpha: number): string => {
    const digits = hex.replace('#', '');
    const pairs = digits.length === 3 ? [...digits].map((digit) => digit + digit) : digits.match(/../g);
    const [red, green, blue] = (pairs ?? []).map((pair) => Number.parseInt(pair, 16));
    return `rgba(${red}, ${green}, ${blue}, ${alpha})`;
  },
};

/** A colour with an opacity from 0 to 1: "#FF7028" and 0.5 as "#FF70287f". */
export const transparentColor = (color: string, alpha: number): string =>
  color +
  Math.floor(alpha * 255)
    .toString(16)
    .padStart(2, '0');

/** The first of the two in the dark theme, the second in the light one. */
export const returnByTheme = <T,>(theme: Pick<Theme, 'isDark'>, [dark, light]: readonly [T, T]): T =>
  theme.isDark ? dark : light;

/** Styles that change with each drawing; all others belong to `createStyles`. */
export const useStyleCreator = <S,>(creator: (theme: Theme) => S): S => creator(useTheme());

/** Whether a text is a number: digits, perhaps with decimals, perhaps negative. */
export const regPos = /^-?\d+(\.\d+)?$/;
