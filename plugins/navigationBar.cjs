const { withMainActivity } = require('expo/config-plugins');

/** Replaces the closing brace of the main activity's class, so it ends with one, too. */
const themeUpdate = `
  /** Android's own buttons are light or dark as the app is: they are told at start only, and the user may choose otherwise. */
  override fun onConfigurationChanged(newConfig: android.content.res.Configuration) {
    super.onConfigurationChanged(newConfig)
    // The new one is the phone's, which the app's own choice may overrule.
    val night = resources.configuration.uiMode and android.content.res.Configuration.UI_MODE_NIGHT_MASK
    androidx.core.view.WindowCompat.getInsetsController(window, window.decorView).isAppearanceLightNavigationBars =
        night != android.content.res.Configuration.UI_MODE_NIGHT_YES
  }
}
`;

/**
 * Keeps Android's navigation buttons readable when the theme changes while the app is running. The code is added to the main
 * activity once: a changed text would be added a second time, next to the old one.
 */
module.exports = (config) =>
  withMainActivity(config, (mod) => {
    const { modResults } = mod;
    if (!modResults.contents.includes(themeUpdate))
      modResults.contents = modResults.contents.replace(/\}\s*$/, themeUpdate);
    return mod;
  });
