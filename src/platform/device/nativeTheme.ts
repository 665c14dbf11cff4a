import { Appearance } from 'react-native';

/** Sets light or dark mode of native controls. Follows the system without a name. */
export const setNativeTheme = (name?: 'light' | 'dark') => Appearance.setColorScheme(name ?? 'unspecified');
