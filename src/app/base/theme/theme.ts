import { type PairColors, pairColors } from './palette';

export enum ThemeName {
  light = 'light',
  dark = 'dark',
}

export interface Theme extends PairColors {
  name: ThemeName;
  isLight: boolean;
  isDark: boolean;
  /** The brand colour: for the one thing to do next, never for decoration. */
  velkor: string;
  warning: string;
}

export const createThemeData = (name: ThemeName): Theme => {
  const isLight = name === ThemeName.light;
  return {
    name,
    isLight,
    isDark: !isLight,
    velkor: '#FF4F29',
    warning: isLight ? '#f04848' : '#d03939',
    ...pairColors(isLight),
  };
};
