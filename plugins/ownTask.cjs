const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

/** Up to Android 10, another app could lay a page of its own over this one's by naming its task. */
module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults).$['android:taskAffinity'] = '';
    return mod;
  });
