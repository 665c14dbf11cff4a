import { Platform } from 'react-native';
import { keyValueStore } from './keyValueStore';
import { random32String } from './random';

/** The developer pages are part of this build. */
const debugSettingEnabled = __DEV__ || process.env.EXPO_PUBLIC_DEBUG_SETTINGS === 'true';

/** Where developers keep the environment that they have chosen. */
export const environmentKey = 'debug_environment';
const environment =
  (debugSettingEnabled && keyValueStore.get(environmentKey)) || process.env.EXPO_PUBLIC_ENVIRONMENT;

const deviceIdKey = 'device_id';

/** A random name for this installation. */
const readDeviceId = () => {
  const known = keyValueStore.get(deviceIdKey);
  if (known) return known;
  const made = random32String();
  keyValueStore.set(deviceIdKey, made);
  return made;
};

/** What is fixed for a build, a device or a run. */
export const Constants = {
  /** The sister edition: own hosts, colours, texts and forbidden coins. */
  isDunra: process.env.EXPO_PUBLIC_EDITION === 'dunra',
  /** The test environment's hosts. */
  useBetaApi: environment === 'beta',
  debug: __DEV__,
  debugSettingEnabled,
  /** Web pages inside the app can be inspected; the debug page turns it. */
  devDebugWebviewEnable: keyValueStore.get('KEY_DEBUG_WEBVIEW') === '1',
  /** The build number. */
  version: process.env.EXPO_PUBLIC_BUILD_NUMBER ?? '1',
  clientId: 'velkor_app',
  os: Platform.OS,
  deviceId: readDeviceId(),
  /** The language of the app; changes when the user picks another. */
  locale: 'en',
};
