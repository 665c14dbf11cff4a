import { AppState, Appearance } from 'react-native';
import { createLiveValue } from '@/base/store/liveValue';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Action, actionName, AppStore, defineSlice, dispatch, isAction } from '@/base/store/store';
import { currentValueOf } from '@/network/store/currentValueOf';
import { Constants } from '@/platform/build/constants';
import { setNativeTheme } from '@/platform/device/nativeTheme';
import { createThemeData, type Theme, ThemeName } from './theme';
import { ColorMode } from './tickerColors';

/** `colorMode` selects the two colours for rising and falling prices. `reversed` swaps them. */
type Settings = Pick<Theme, 'name' | 'reversed' | 'colorMode'>;

const INIT_THEME = actionName<Settings>('type_theme_init_theme');
const CHANGE_THEME = actionName<ThemeName>('type_theme_change_theme');
export const REVERSE_TICKER = actionName<boolean>('type_theme_reverse_ticker');
const CHANGE_COLOR_MODE = actionName<Partial<Settings>>('type_theme_change_color_mode');

/** Returns the same object if nothing changes, so that views don't render again. */
const withSettings = (theme: Theme, changes: Partial<Settings>): Theme => {
  const { name, reversed, colorMode } = { ...theme, ...changes };
  const isSame = name === theme.name && reversed === theme.reversed && colorMode === theme.colorMode;
  return isSame ? theme : createThemeData(name, reversed, colorMode);
};

export const themeReducer = (theme: Theme, action: Action): Theme => {
  if (isAction(action, INIT_THEME, CHANGE_COLOR_MODE)) return withSettings(theme, action.data);
  if (isAction(action, CHANGE_THEME)) return withSettings(theme, { name: action.data });
  if (isAction(action, REVERSE_TICKER)) return withSettings(theme, { reversed: action.data });
  return theme;
};

/** The classic colours are red for rising prices and green for falling ones. They are swapped by default. */
export const isReversedByDefault = (colorMode: ColorMode): boolean => colorMode === ColorMode.classic;

const defaultColorMode = Constants.isDunra ? ColorMode.modern : ColorMode.classic;

export const themeSlice = defineSlice(
  'theme',
  createThemeData(Constants.themeName, isReversedByDefault(defaultColorMode), defaultColorMode),
  themeReducer,
);

/** Each colour mode stores separately whether its colours are swapped. */
const reversedKeys = {
  [ColorMode.classic]: LocalStorageKey.KEY_SETTING_THEME_CLASSIC_REVERSED,
  [ColorMode.modern]: LocalStorageKey.KEY_SETTING_THEME_MODERN_REVERSED,
};

/** Whether the theme follows the system. */
const following = createLiveValue(false);
export const useThemeFollowSystem = following.use;

export const getSystemTheme = () =>
  Appearance.getColorScheme() === 'dark' ? ThemeName.dark : ThemeName.light;

export const changeTheme = (name: ThemeName) => dispatch(CHANGE_THEME, name);
export const changeColorMode = (colorMode: ColorMode, reversed: boolean) =>
  dispatch(CHANGE_COLOR_MODE, { colorMode, reversed });

/** The modern colours of the sister edition can't be swapped. */
export const canReverse = (colorMode: ColorMode): boolean =>
  !(Constants.isDunra && colorMode === ColorMode.modern);

/** Whether the colours of a mode were swapped when it was last selected. */
export const readReversed = (colorMode: ColorMode): boolean => {
  if (!canReverse(colorMode)) return false;
  const usual = isReversedByDefault(colorMode);
  return currentValueOf(LocalStorage.getObject<boolean>(reversedKeys[colorMode], usual)) ?? usual;
};

/** Follows a change of the system theme, if enabled. */
const followSystemTheme = (name: ThemeName) => {
  if (following.get()) changeTheme(name);
};

/** Switches between the system theme and the user's choice. */
export const setThemeFollowSystem = (isOn: boolean) => {
  LocalStorage.setObject(LocalStorageKey.KEY_SETTING_THEME_FOLLOW_SYSTEM, isOn);
  following.set(isOn);
  const { name } = themeSlice.read();
  // Keep the current theme as the user's choice.
  if (!isOn) LocalStorage.set(LocalStorageKey.KEY_SETTING_THEME_NAME, name);
  // On phones, `getSystemTheme` returns the theme that was set by `setNativeTheme`, until that is reset here.
  setNativeTheme(isOn ? undefined : name);
  if (isOn) changeTheme(getSystemTheme());
};

/** Stores each change, and applies it to system controls. */
const storeChanges = () => {
  let known = themeSlice.read();
  AppStore.subscribe(() => {
    const theme = themeSlice.read();
    if (theme === known) return;
    const { name, colorMode, reversed } = theme;
    if (name !== known.name) {
      LocalStorage.set(LocalStorageKey.KEY_SETTING_THEME_NAME, name);
      setNativeTheme(following.get() ? undefined : name);
    }
    if (colorMode !== known.colorMode || reversed !== known.reversed) {
      LocalStorage.set(LocalStorageKey.KEY_SETTING_THEME_COLOR_MODE, colorMode);
      // The value of the selected mode, which isn't read at present. `readReversed` reads the separate keys of the modes.
      LocalStorage.setObject(LocalStorageKey.KEY_SETTING_THEME_TICKER_REVERSED, reversed);
      LocalStorage.setObject(reversedKeys[colorMode], reversed);
    }
    known = theme;
  });
};

const restoreTheme = () => {
  const followsSystem =
    Constants.supportSystemTheme && currentValueOf(LocalStorage.getThemeFollowSystem()) === true;
  following.set(followsSystem);
  const stored = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_SETTING_THEME_NAME));
  const storedMode = currentValueOf(LocalStorage.get(LocalStorageKey.KEY_SETTING_THEME_COLOR_MODE));
  const chosen = stored === ThemeName.dark ? ThemeName.dark : ThemeName.light;
  const name = followsSystem ? getSystemTheme() : chosen;
  const colorMode = Object.values(ColorMode).find((mode) => mode === storedMode) ?? defaultColorMode;
  dispatch(INIT_THEME, { name, colorMode, reversed: readReversed(colorMode) });
  setNativeTheme(followsSystem ? undefined : name);
};

/** Restores the theme, and follows the system theme. */
export const initThemeData = () => {
  Appearance.addChangeListener(({ colorScheme }) => {
    followSystemTheme(colorScheme === 'dark' ? ThemeName.dark : ThemeName.light);
  });
  AppState.addEventListener('change', (state) => {
    if (state === 'active') followSystemTheme(getSystemTheme());
  });
  // In this order, as `storeChanges` would otherwise store the restored theme like a change by the user.
  restoreTheme();
  storeChanges();
};
