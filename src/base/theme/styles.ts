import { createContext, use } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { Constants } from '@/platform/build/constants';
import type { Theme } from './theme';
import { themeSlice } from './themeSlice';

/** Overrides the theme, for pages that look the same in light and dark mode. */
export const ThemeContext = createContext<Theme | undefined>(undefined);

export const useTheme = (): Theme => {
  const theme = useSlice(themeSlice);
  return use(ThemeContext) ?? theme;
};

const logicalSides: Record<string, string | undefined> = { left: 'start', right: 'end' };
/**
 * Makes text alignment follow the reading direction. Phones mirror "left" and "right" themselves, browsers only "start" and
 * "end".
 */
const withLogicalAlignment = <S extends object>(styles: S): S => {
  if (Platform.OS !== 'web') return styles;
  const all: readonly { textAlign?: string }[] = Object.values(styles);
  for (const style of all) {
    const textAlign = logicalSides[style.textAlign ?? ''];
    if (textAlign) Object.assign(style, { textAlign });
  }
  return styles;
};

/** Styles of a file: `const styles = createStyles((t) => ({ … }))`. Created once per theme. */
export const createStyles = <S extends StyleSheet.NamedStyles<S>>(
  create: (theme: Theme) => S & StyleSheet.NamedStyles<unknown>,
) => {
  let built = new WeakMap<Theme, S>();
  let { safeBottom } = Constants;
  return (theme: Theme): S => {
    // Some styles depend on the height of system bars, which phones report late, and which can change.
    if (safeBottom !== Constants.safeBottom) {
      built = new WeakMap();
      ({ safeBottom } = Constants);
    }
    const styles = built.get(theme) ?? StyleSheet.create<S>(withLogicalAlignment(create(theme)));
    built.set(theme, styles);
    return styles;
  };
};

export const useStyle = <S>(styles: (theme: Theme) => S): S => styles(useTheme());
