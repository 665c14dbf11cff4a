import { Platform, type TextStyle } from 'react-native';
import { device } from '@/platform/device/device';
import { random32String } from '@/platform/proof/random';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { build } from './build';
import { grayReleases } from './grayReleases';

/** The developer pages are part of this build. */
const debugSettingEnabled = __DEV__ || process.env.EXPO_PUBLIC_DEBUG_SETTINGS === 'true';

/** Where developers keep the environment that they have chosen. */
export const environmentKey = 'debug_environment';
const environment =
  (debugSettingEnabled && keyValueStore.get(environmentKey)) || process.env.EXPO_PUBLIC_ENVIRONMENT;

/** A build knows its edition's servers: the real ones and, if testers may choose them, those for tests. */
const hasBetaServers =
  Boolean(process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN) || !process.env.EXPO_PUBLIC_SERVER_ORIGIN;

const deviceIdKey = 'device_id';
/** Marks a new installation until what an earlier one has left in the phone's secure store is deleted. */
export const leftSecretsKey = 'left_secrets';

/** A random name for this installation. */
const readDeviceId = () => {
  const known = keyValueStore.get(deviceIdKey);
  if (known) return known;
  const made = random32String();
  // Only iPhones keep secrets of an app that is deleted.
  if (Platform.OS === 'ios') keyValueStore.set(leftSecretsKey, '1');
  keyValueStore.set(deviceIdKey, made);
  return made;
};

const weight = (value: TextStyle['fontWeight']) => value;
const isDunra = process.env.EXPO_PUBLIC_EDITION === 'dunra';

/** What the system's own bars take of an upright screen. */
const edgesOf = ({ top, bottom }: { top: number; bottom: number }) => ({
  safeTop: top,
  safeBottom: bottom,
  androidSafeBottom: Platform.OS === 'android' ? bottom : 0,
  /** Room under the last line of sheets and page footers. */
  bottomOffset: Math.max(bottom, 16),
});

/** The phone's own typeface, until the build carries another. Weights are told by the weight. */
const typeface = 'System';

/** What is fixed for a build, a device or a run. */
export const Constants = {
  /** The sister edition: own hosts, colours, texts and forbidden coins. */
  isDunra,
  /** The test environment's hosts. */
  useBetaApi: environment === 'beta' && hasBetaServers,
  debug: __DEV__,
  debugSettingEnabled,
  /** Web pages inside the app can be inspected; the debug page turns it. */
  devDebugWebviewEnable: debugSettingEnabled && keyValueStore.get('KEY_DEBUG_WEBVIEW') === '1',
  themeName: 'light' as 'light' | 'dark',
  /** The phone can be light or dark itself. */
  supportSystemTheme: true,

  /** The build number. */
  version: process.env.EXPO_PUBLIC_BUILD_NUMBER ?? '1',
  /** What users know the build by. */
  versionName: build.versionName,
  commitId: process.env.EXPO_PUBLIC_COMMIT ?? '',
  /** Where an Android build is offered. */
  channel: process.env.EXPO_PUBLIC_CHANNEL ?? '',
  bundleID: build.bundleID,
  /** An iOS build for testers. */
  isFromTF: process.env.EXPO_PUBLIC_TESTFLIGHT === 'true',
  /** By which the servers know this app. */
  clientId: process.env.EXPO_PUBLIC_CLIENT_ID || 'velkor_app',

  os: Platform.OS,
  isAndroid: Platform.OS === 'android',
  isIos: Platform.OS === 'ios',
  os_api: device.apiLevel,
  model: device.model,
  brand: device.brand,
  deviceId: readDeviceId(),
  /** The name under which the device-fingerprint service knows the phone. */
  get fp_did() {
    return keyValueStore.get('KEY_FPP_DID') ?? '';
  },
  /** Country and network of the phone's SIM card, where the phone tells. */
  mcc: '',
  mnc: '',
  region: device.region,
  tzOffset: -new Date().getTimezoneOffset() / 60,
  get tzName() {
    return device.timeZone;
  },
  /** The language of the app; changes when the user picks another. */
  locale: keyValueStore.get('local/KEY_SETTING_LANGUAGE') ?? device.locale,

  screenWidth: device.width,
  screenHeight: device.height,
  ...edgesOf(device),
  NavigatorBarHeight: 56,
  NavigatorTopBarHeight: 44,
  LoadingTopHeight: 120,

  normal: weight('400'),
  light: weight('300'),
  bold: weight('600'),
  bold_600: weight('600'),
  bold_700: weight('700'),
  MiSans_R: typeface,
  MiSans_D: typeface,
  MiSans_S: typeface,
  MiSans_B: typeface,
  FontFamilyNumber: typeface,
  useNativeDriver: Platform.OS !== 'web',
  androidTipple: { color: '#0000001A', borderless: false },

  /** Settings of the build for services outside the exchange; what is not set is not offered. */
  velkor_US_URL: process.env.EXPO_PUBLIC_US_URL ?? '',
  googleAuthClientId: process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID ?? '',
  getRecaptchaSiteKey: () => process.env.EXPO_PUBLIC_RECAPTCHA_SITE_KEY ?? '',
  supportChatKey: process.env.EXPO_PUBLIC_SUPPORT_CHAT_KEY ?? '',
  supportChatScript: process.env.EXPO_PUBLIC_SUPPORT_CHAT_SCRIPT ?? '',
  getCustomerServiceEmail: () => process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? '',

  getGrayReleaseConfig: grayReleases.read,
  setGrayReleaseConfig: grayReleases.set,
  noop: () => undefined,
};

/** A phone that starts the app before its window stands, or lying on its side, tells them later. */
export const setEdges = (edges: { top: number; bottom: number }) => {
  Object.assign(Constants, edgesOf(edges));
};
