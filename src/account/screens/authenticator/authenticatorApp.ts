import { BuildConfig } from '@/base/texts/BuildConfig';
import { Constants } from '@/platform/build/constants';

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

/** A browser on an Android phone isn't the Android app, but its user wants the same store. */
const isOnAndroid = Constants.isAndroid || /android/i.test(globalThis.navigator?.userAgent ?? '');
export const authenticatorStore = isOnAndroid ? GA_Android_Store : GA_iOS_Store;

/** What an authenticator needs to make an account's codes. */
export interface AuthenticatorKey {
  username: string;
  secret: string;
}

const linkOf = (scheme: string, { username, secret }: AuthenticatorKey) => {
  const issuer = encodeURIComponent(BuildConfig.getAppShortName());
  return `${scheme}totp/${issuer}:${encodeURIComponent(username)}?secret=${secret}&issuer=${issuer}`;
};

/** Hands the key to an authenticator on this phone. */
export const importLink = (key: AuthenticatorKey): string => linkOf(TOTP_SCHEME, key);

/** The text of the picture that an authenticator on another phone scans. */
export const scannedLink = (key: AuthenticatorKey): string => linkOf(TOTP_ANDROID_SCHEME, key);
