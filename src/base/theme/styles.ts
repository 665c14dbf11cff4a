import { createContext, use } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { useSlice } from '@/base/store/useSlice';
import { Constants } from '@/platform/build/constants';
import type { Theme } from './theme';
import { themeSlice } from './themeSlice';

/** For pages that look the same in both themes: all inside is drawn in the one that they give. */
export const ThemeContext = createContext<Theme | undefined>(undefined);

export const useTheme = (): Theme => {
  const theme = useSlice(themeSlice);
  return use(ThemeContext) ?? theme;
};

const turning: Record<string, string | undefined> = { left: 'start', right: 'end' };
/** Texts change sides in languages that are written from the right. Phones turn these words over, browsers only others. */
const withTurningTexts = <S extends object>(styles: S): S => {
  if (Platform.OS !== 'web') return styles;
  const all: readonly { textAlign?: string }[] = Object.values(styles);
  for (const style of all) {
    const textAlign = turning[style.textAlign ?? ''];
    if (textAlign) Object.assign(style, { textAlign });
  }
  return styles;
};

/** The styles of a file: `const styles = createStyles((t) => ({ … }))`, built once for each theme that is drawn. */
export const createStyles = <S extends StyleSheet.NamedStyles<S>>(
  create: (theme: Theme) => S & StyleSheet.NamedStyles<unknown>,
) => {
  let built = new WeakMap<Theme, S>();
  let { safeBottom } = Constants;
  return (theme: Theme): S => {
    // Phones tell of their own bars late, and users change them: some styles leave room for these.
    if (safeBottom !== Constants.safeBottom) {
      built = new WeakMap();
      ({ safeBottom } = Constants);
    }
    const styles = built.get(theme) ?? StyleSheet.create<S>(withTurningTexts(create(theme)));
    built.set(theme, styles);
    return styles;
  };
};

export const useStyle = <S>(styles: (theme: Theme) => S): S => styles(useTheme());
