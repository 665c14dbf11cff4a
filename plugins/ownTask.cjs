const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

/** Prevents other apps from showing their pages in this app's task, which Android 10 and older allow. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults).$['android:taskAffinity'] = '';
    return mod;
  });
