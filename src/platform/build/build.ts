import Constants from 'expo-constants';

/** Only for `constants.ts`, whose `Constants` contains these values. Use that one everywhere else. */
export const build = {
  versionName: Constants.expoConfig?.version ?? '',
  bundleID: Constants.expoConfig?.ios?.bundleIdentifier ?? '',
};
