import { StyleSheet } from 'react-native';
import { useSlice } from '../store/useSlice';
import type { Theme } from './theme';
import { themeSlice } from './themeSlice';

export const useTheme = (): Theme => useSlice(themeSlice);

/** The styles of a file: `const styles = createStyles((t) => ({ … }))`, built once for each theme that is drawn. */
export const createStyles = <S extends StyleSheet.NamedStyles<S>>(
  create: (theme: Theme) => S & StyleSheet.NamedStyles<unknown>,
) => {
  const built = new WeakMap<Theme, S>();
  return (theme: Theme): S => {
    const styles = built.get(theme) ?? StyleSheet.create<S>(create(theme));
    built.set(theme, styles);
    return styles;
  };
};

export const useStyle = <S>(styles: (theme: Theme) => S): S => styles(useTheme());
