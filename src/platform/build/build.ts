import Constants from 'expo-constants';
import { Platform } from 'react-native';

export const build = {
  versionName: Constants.expoConfig?.version ?? '',
  bundleID: Constants.expoConfig?.ios?.bundleIdentifier ?? '',
  os: Platform.OS,
};
