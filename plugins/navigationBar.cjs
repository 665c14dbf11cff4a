const { withMainActivity } = require('expo/config-plugins');

/** Replaces the closing brace of the main activity's class, so it ends with one, too. */
const themeUpdate = `
  /** Android sets the brightness of its navigation buttons only at start, but the theme can change while the app is running. */
  override fun onConfigurationChanged(newConfig: android.content.res.Configuration) {
    super.onConfigurationChanged(newConfig)
    // newConfig has the phone's theme, which the app's setting may override.
    val night = resources.configuration.uiMode and android.content.res.Configuration.UI_MODE_NIGHT_MASK
    androidx.core.view.WindowCompat.getInsetsController(window, window.decorView).isAppearanceLightNavigationBars =
        night != android.content.res.Configuration.UI_MODE_NIGHT_YES
  }
}
`;

/**
 * Keeps Android's navigation buttons readable when the theme changes while the app is running. The code is added to the main
 * activity once, even if an earlier version of this plugin has added it with other comments.
 */
module.exports = (config) =>
  withMainActivity(config, (mod) => {
    const { modResults } = mod;
    if (!modResults.contents.includes('isAppearanceLightNavigationBars'))
      modResults.contents = modResults.contents.replace(/\}\s*$/, themeUpdate);
    return mod;
  });
