const { withMainActivity } = require('expo/config-plugins');

const follow = `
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

/** The bar with Android's buttons takes part in the app's theme. */
module.exports = (config) =>
  withMainActivity(config, (mod) => {
    const { modResults } = mod;
    if (!modResults.contents.includes(follow))
      modResults.contents = modResults.contents.replace(/\}\s*$/, follow);
    return mod;
  });
