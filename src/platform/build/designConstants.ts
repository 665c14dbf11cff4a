import { Platform, type TextStyle } from 'react-native';

const weight = (value: TextStyle['fontWeight']) => value;

/** All font names below stand for the system font. Its weight is selected by `fontWeight`. */
const systemFont = 'System';

/** Fonts, sizes and effects of the design. Views read them from `Constants`. */
export const designConstants = {
  normal: weight('400'),
  light: weight('300'),
  bold: weight('600'),
  bold_600: weight('600'),
  bold_700: weight('700'),
  MiSans_R: systemFont,
  MiSans_D: systemFont,
  MiSans_S: systemFont,
  MiSans_B: systemFont,
  FontFamilyNumber: systemFont,

  /** Height of the tab bar at the bottom. */
  NavigatorBarHeight: 56,
  /** Height of tab bars at the top. */
  NavigatorTopBarHeight: 44,
  /** Space above the loading indicator of a page. */
  LoadingTopHeight: 120,

  /** Browsers have no native driver for animations. */
  useNativeDriver: Platform.OS !== 'web',
  /** Ripple effect of pressed items on Android. */
  androidTipple: { color: '#0000001A', borderless: false },
};
