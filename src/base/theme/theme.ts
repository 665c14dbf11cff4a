import { stringEnum } from '@/network/stringEnum';
import { Constants } from '@/platform/build/constants';
import editions from './editions.json';
import { createLegacyValues, initStyle } from './legacyTheme';
import { createPalette, type Palette } from './palette';
import { convertToPaperTheme, type PaperTheme } from './paperTheme';
import { ColorMode, createTickerColors, type TickerColors } from './tickerColors';

/** Don't rename: the names are stored, and passed to the system. */
export const ThemeName = stringEnum('light', 'dark');
export type ThemeName = keyof typeof ThemeName;

/** The brand colour of the sister edition. */
export const DUNRA_MAIN_COLOR = editions.dunra.color;

/** The values for pages. A theme also contains their legacy names, for compatibility: see `legacyTheme`. */
export interface Theme extends Palette, TickerColors {
  name: ThemeName;
  isLight: boolean;
  isDark: boolean;
  /** Whether the colours of rising and falling prices are swapped. */
  reversed: boolean;
  colorMode: ColorMode;
  /** Brand colour, for the primary action only. */
  velkor: string;
  /** Darker brand colour, for backgrounds of white text. */
  action: string;
  /** Brand colour for text. */
  link: string;
  /** Lighter brand colour, for icons and gradients. */
  primarySub: string;
  /**
   * The colours in the format of a Material Design library. Pages only use `colors.backdrop`, which dims the page behind a dialog.
   */
  themeShape: PaperTheme;
}

/** Creates the colours of a theme. */
export const VelkorTheme = (
  themeName: ThemeName,
  reversed: boolean,
  platform: string,
  colorMode: ColorMode = ColorMode.classic,
) => {
  const isLight = themeName === ThemeName.light;
  const brand = Constants.isDunra ? DUNRA_MAIN_COLOR : editions.velkor.color;
  const primarySub = Constants.isDunra ? '#7C8FFF' : '#FF7028';
  // Also dark enough for links on the background `fill`.
  const action = Constants.isDunra ? brand : '#CC3710';
  const brandOnDark = Constants.isDunra ? primarySub : brand;
  const colors = {
    isLight,
    isDark: !isLight,
    velkor: brand,
    action,
    link: isLight ? action : brandOnDark,
    primarySub,
    ...createPalette(isLight),
    ...createTickerColors(isLight, reversed, colorMode),
  };
  return { ...colors, ...createLegacyValues(colors, platform) };
};

export const createThemeData = (name: ThemeName, reversed: boolean, colorMode: ColorMode): Theme => {
  const colors = VelkorTheme(name, reversed, Constants.os, colorMode);
  const withLegacyStyles = initStyle(colors);
  return { ...withLegacyStyles, name, reversed, colorMode, themeShape: convertToPaperTheme(colors) };
};
