import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** Use `Constants` instead, which also contains these values. */
export const build = {
  versionName: Constants.expoConfig?.version ?? '',
  bundleID: Constants.expoConfig?.ios?.bundleIdentifier ?? '',
  os: Platform.OS,
};
