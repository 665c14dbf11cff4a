import { Platform } from 'react-native';
import { device } from '@/platform/device/device';
import { random32String } from '@/platform/proof/random';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { build } from './build';
import { designConstants } from './designConstants';
import { grayReleases } from './grayReleases';

/** This build includes the developer pages. */
const debugSettingEnabled = __DEV__ || process.env.EXPO_PUBLIC_DEBUG_SETTINGS === 'true';

/** Storage key of the environment that developers have selected. */
export const environmentKey = 'debug_environment';
const environment =
  (debugSettingEnabled && keyValueStore.get(environmentKey)) || process.env.EXPO_PUBLIC_ENVIRONMENT;

/** Without an address of test servers, `serverOrigin` returns the real ones. A selected test environment is then ignored. */
const hasOnlyRealServers =
  !process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN && Boolean(process.env.EXPO_PUBLIC_SERVER_ORIGIN);

const deviceIdKey = 'device_id';
/** Storage key that marks a new installation until secrets of a previous one are deleted. */
export const obsoleteSecretsKey = 'left_secrets';

/** A random id of this installation. */
const readDeviceId = () => {
  const existingId = keyValueStore.get(deviceIdKey);
  if (existingId) return existingId;
  const newId = random32String();
  // Only iPhones keep an app's secrets after its deletion.
  if (Platform.OS === 'ios') keyValueStore.set(obsoleteSecretsKey, '1');
  keyValueStore.set(deviceIdKey, newId);
  return newId;
};

const isDunra = process.env.EXPO_PUBLIC_EDITION === 'dunra';

/** Areas that system bars cover in portrait orientation. */
const safeAreaOf = ({ top, bottom }: { top: number; bottom: number }) => ({
  safeTop: top,
  safeBottom: bottom,
  androidSafeBottom: Platform.OS === 'android' ? bottom : 0,
  /** Padding below the last line of sheets and page footers. */
  bottomOffset: Math.max(bottom, 16),
});

/** Constants of the build, the device or the current run. */
export const Constants = {
  /** The sister edition has its own hosts, colours, texts and excluded coins. */
  isDunra,
  /** Use the hosts of the test environment. */
  useBetaApi: environment === 'beta' && !hasOnlyRealServers,
  /** A development build. Builds for testers can include the developer pages, too: see `debugSettingEnabled`. */
  debug: __DEV__,
  debugSettingEnabled,
  /** Web pages within the app can be inspected. Changed on the debug page. */
  devDebugWebviewEnable: debugSettingEnabled && keyValueStore.get('KEY_DEBUG_WEBVIEW') === '1',
  /** Theme at the first start, not the current one. */
  themeName: 'light' as 'light' | 'dark',
  /** The device supports automatic dark mode. */
  supportSystemTheme: true,

  /** Build number. */
  version: process.env.EXPO_PUBLIC_BUILD_NUMBER ?? '1',
  /** Version number shown to users. */
  versionName: build.versionName,
  commitId: process.env.EXPO_PUBLIC_COMMIT ?? '',
  /** Distribution channel of an Android build. */
  channel: process.env.EXPO_PUBLIC_CHANNEL ?? '',
  bundleID: build.bundleID,
  /** An iOS build for testers. */
  isFromTF: process.env.EXPO_PUBLIC_TESTFLIGHT === 'true',
  /** Identifies the app to the servers. */
  clientId: process.env.EXPO_PUBLIC_CLIENT_ID || 'velkor_app',

  os: Platform.OS,
  isAndroid: Platform.OS === 'android',
  isIos: Platform.OS === 'ios',
  os_api: device.apiLevel,
  model: device.model,
  brand: device.brand,
  deviceId: readDeviceId(),
  /** This device's id at the fingerprint service. */
  get fp_did() {
    return keyValueStore.get('KEY_FPP_DID') ?? '';
  },
  /** Country and network code of the SIM card, set by `simCard`. Empty if unknown. */
  mcc: '',
  mnc: '',
  region: device.region,
  /** In hours, positive east of UTC. */
  tzOffset: -new Date().getTimezoneOffset() / 60,
  get tzName() {
    return device.timeZone;
  },
  /** Language of the app. Updated when the user selects another. */
  locale: keyValueStore.get('local/KEY_SETTING_LANGUAGE') ?? device.locale,

  screenWidth: device.width,
  screenHeight: device.height,
  ...safeAreaOf(device),
  ...designConstants,

  // Settings for external services. Without them, the feature is hidden.
  /** Website of the separate edition for users in the US. */
  velkor_US_URL: process.env.EXPO_PUBLIC_US_URL ?? '',
  googleAuthClientId: process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID ?? '',
  getRecaptchaSiteKey: () => process.env.EXPO_PUBLIC_RECAPTCHA_SITE_KEY ?? '',
  supportChatKey: process.env.EXPO_PUBLIC_SUPPORT_CHAT_KEY ?? '',
  supportChatScript: process.env.EXPO_PUBLIC_SUPPORT_CHAT_SCRIPT ?? '',
  getCustomerServiceEmail: () => process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? '',

  /** Features that are rolled out gradually. */
  getGrayReleaseConfig: grayReleases.read,
  setGrayReleaseConfig: grayReleases.set,
  /** Default of optional callbacks. */
  noop: () => undefined,
};

/** Updates the safe area, which is unknown if the app starts in the background or in landscape orientation. */
export const updateSafeArea = (edges: { top: number; bottom: number }) => {
  Object.assign(Constants, safeAreaOf(edges));
};
