import { BuildConfig } from '@/base/texts/BuildConfig';
import { TOTP_ANDROID_SCHEME, TOTP_SCHEME } from './authenticatorApp';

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
