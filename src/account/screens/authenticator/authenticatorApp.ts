import { Constants } from '@/platform/constants';

export const TOTP_iOS_SCHEME = 'totp://';
export const TOTP_ANDROID_SCHEME = 'otpauth://';
/** What opens an authenticator app on this phone. */
export const TOTP_SCHEME = Constants.isAndroid ? TOTP_ANDROID_SCHEME : TOTP_iOS_SCHEME;

/** Where users get an authenticator app: a setting, or else the stores' own search. */
export const GA_Android_Store =
  process.env.EXPO_PUBLIC_AUTHENTICATOR_ANDROID ||
  'https://play.google.com/store/search?c=apps&q=authenticator';
export const GA_iOS_Store =
  process.env.EXPO_PUBLIC_AUTHENTICATOR_IOS || 'https://apps.apple.com/us/iphone/search?term=authenticator';

export const authenticatorStore = Constants.isAndroid ? GA_Android_Store : GA_iOS_Store;
