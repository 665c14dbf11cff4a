import type { TextStyle, ViewStyle } from 'react-native';
import { stringEnum } from '@/network/stringEnum';
import { Constants } from '@/platform/build/constants';
import editions from './editions.json';
import { createPalette, type Palette } from './palette';
import { convertToPaperTheme, type PaperTheme } from './paperTheme';
import { ColorMode, createTickerColors, type TickerColors } from './tickerColors';

/** Don't rename: the names are stored, and passed to the system. */
export const ThemeName = stringEnum('light', 'dark');
export type ThemeName = keyof typeof ThemeName;

/** The brand colour of the sister edition. */
export const DUNRA_MAIN_COLOR = editions.dunra.color;

/** The brand colour has three names, `velkor`, `primary` and `colorPrimary`. Components use all of them. */
interface ThemeColors extends Palette, TickerColors {
  isLight: boolean;
  isDark: boolean;
  /** Same as `isDark`. */
  dark: boolean;
  /** Brand colour, for the primary action only. */
  velkor: string;
  /** Darker brand colour, for backgrounds of white text. */
  action: string;
  /** Brand colour for text. */
  link: string;
  /** Same as `velkor`. */
  primary: string;
  /** Lighter brand colour, for icons and gradients. */
  primarySub: string;
  /** Same as `velkor`. */
  colorPrimary: string;
  /** Red of the Material Design library. For warnings use `colorWarning`, for errors `error`. */
  warning: string;
  /** Only the text of the assistant. Styles that pages share are in `Theme.style`. */
  styles: { assistantText: TextStyle };
}

export interface Theme extends ThemeColors {
  name: ThemeName;
  /** Whether the colours of rising and falling prices are swapped. */
  reversed: boolean;
  colorMode: ColorMode;
  style: SharedStyle;
  themeShape: PaperTheme;
}

interface SharedStyle {
  flex1: ViewStyle;
  text: TextStyle;
  text11: TextStyle;
  /** Same as `text`. */
  text12: TextStyle;
  textAccent: TextStyle;
  settingItem: ViewStyle;
}

/** Creates the colours of a theme. */
export const VelkorTheme = (
  themeName: ThemeName,
  reversed: boolean,
  platform: string,
  colorMode: ColorMode = ColorMode.classic,
): ThemeColors => {
  const isLight = themeName === ThemeName.light;
  const brand = Constants.isDunra ? DUNRA_MAIN_COLOR : editions.velkor.color;
  const primarySub = Constants.isDunra ? '#7C8FFF' : '#FF7028';
  // Also dark enough for links on the background `fill`.
  const action = Constants.isDunra ? brand : '#CC3710';
  const brandOnDark = Constants.isDunra ? primarySub : brand;
  const palette = createPalette(isLight);
  return {
    isLight,
    isDark: !isLight,
    dark: !isLight,
    velkor: brand,
    action,
    link: isLight ? action : brandOnDark,
    primary: brand,
    primarySub,
    colorPrimary: brand,
    warning: isLight ? '#f04848' : '#d03939',
    ...palette,
    ...createTickerColors(isLight, reversed, colorMode),
    styles: {
      assistantText: {
        fontSize: 18,
        fontWeight: platform === 'android' ? 'bold' : '500',
        color: palette.secondarySub,
      },
    },
  };
};

/** Adds styles that several pages share. */
export const initStyle = <T extends ThemeColors>(theme: T): T & { style: SharedStyle } => ({
  ...theme,
  style: {
    flex1: { flex: 1 },
    text: { fontSize: 12, color: theme.secondary },
    text12: { fontSize: 12, color: theme.secondary },
    text11: { fontSize: 11, color: theme.secondary },
    textAccent: { fontSize: 15, color: theme.accent },
    settingItem: {
      height: 55,
      flexDirection: 'row',
      alignItems: 'center',
      paddingHorizontal: 20,
      backgroundColor: theme.bg,
    },
  },
});

export const createThemeData = (name: ThemeName, reversed: boolean, colorMode: ColorMode): Theme => {
  const colors = VelkorTheme(name, reversed, Constants.os, colorMode);
  return { ...initStyle(colors), name, reversed, colorMode, themeShape: convertToPaperTheme(colors) };
};
