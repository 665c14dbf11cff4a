import { BuildConfig } from '@/base/texts/BuildConfig';
import { Constants } from '@/platform/build/constants';

export const TOTP_iOS_SCHEME = 'totp://';
export const TOTP_ANDROID_SCHEME = 'otpauth://';
/** URL scheme of authenticator apps on this device. */
export const TOTP_SCHEME = Constants.isAndroid ? TOTP_ANDROID_SCHEME : TOTP_iOS_SCHEME;

/** Store pages of the authenticator app. Configurable; by default a store search. */
export const GA_Android_Store =
  process.env.EXPO_PUBLIC_AUTHENTICATOR_ANDROID ||
  'https://play.google.com/store/search?c=apps&q=authenticator';
export const GA_iOS_Store =
  process.env.EXPO_PUBLIC_AUTHENTICATOR_IOS || 'https://apps.apple.com/us/iphone/search?term=authenticator';

/** Browsers on Android phones should open the Android store too. */
const isOnAndroid = Constants.isAndroid || /android/i.test(globalThis.navigator?.userAgent ?? '');
export const authenticatorStore = isOnAndroid ? GA_Android_Store : GA_iOS_Store;

/** The account data that an authenticator app needs. */
export interface AuthenticatorKey {
  username: string;
  secret: string;
}

const linkOf = (scheme: string, { username, secret }: AuthenticatorKey) => {
  const issuer = encodeURIComponent(BuildConfig.getAppShortName());
  return `${scheme}totp/${issuer}:${encodeURIComponent(username)}?secret=${secret}&issuer=${issuer}`;
};

/** Adds the key to an authenticator app on this device. */
export const importLink = (key: AuthenticatorKey): string => linkOf(TOTP_SCHEME, key);

/** Content of the QR code that adds the key to an authenticator app on another device, with the usual scheme "otpauth". */
export const scannedLink = (key: AuthenticatorKey): string => linkOf(TOTP_ANDROID_SCHEME, key);
