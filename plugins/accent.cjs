const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

/** Where something is typed or chosen, Android marks it in this colour instead of its own green. */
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
