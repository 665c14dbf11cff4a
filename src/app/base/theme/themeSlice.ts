/*
 * Keeps the theme in the store, light at first, and sets it from the phone's colour scheme.
 */
import { Appearance } from 'react-native';
import { defineSlice, dispatch } from '../store/store';
import { createThemeData, ThemeName } from './theme';

const CHANGE_THEME = 'type_theme_change_theme';

/**
 * The same object is returned when the name is unchanged or unknown, so nothing that compares
 * themes by identity sees a change.
 */
export const themeSlice = defineSlice('theme', createThemeData(ThemeName.light), (theme, { type, data }) =>
  type === CHANGE_THEME && data !== theme.name && (data === ThemeName.light || data === ThemeName.dark)
    ? createThemeData(data)
    : theme,
);

const changeTheme = (scheme: string | null | undefined) =>
  dispatch(CHANGE_THEME, scheme === 'dark' ? ThemeName.dark : ThemeName.light);

/** The app is light or dark as the phone is, and changes with it. */
export const initThemeData = () => {
  // The listener reports only later changes, so the present scheme is read once here.
  changeTheme(Appearance.getColorScheme());
  Appearance.addChangeListener(({ colorScheme }) => changeTheme(colorScheme));
};
