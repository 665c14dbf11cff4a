import { Appearance } from 'react-native';

/** The phone's own controls are light or dark as told; without a name, as the phone is. */
export const setNativeTheme = (name?: 'light' | 'dark') => Appearance.setColorScheme(name ?? 'unspecified');
