import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';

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
export const returnByTheme = <T>(theme: Pick<Theme, 'isDark'>, [dark, light]: readonly [T, T]): T =>
  theme.isDark ? dark : light;

/** Styles that change with each drawing; all others belong to `createStyles`. */
export const useStyleCreator = <S>(creator: (theme: Theme) => S): S => creator(useTheme());
