const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

/** Sets the color of cursors and selected text on Android. */
module.exports = (config, color) =>
  withAndroidStyles(config, (mod) => {
    mod.modResults = AndroidConfig.Styles.assignStylesValue(mod.modResults, {
      add: true,
      parent: AndroidConfig.Styles.getAppThemeGroup(),
      name: 'colorAccent',
      value: color,
    });
    return mod;
  });
