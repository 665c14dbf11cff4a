import { ownScheme } from '@/base/route/deepLinks';
import { navigate } from '@/base/route/navigation';
import { now } from '@/network/clock/now';
import { md5Encrypt } from '@/network/crypto/md5';
import { isOwnHost } from '@/network/host/ownHost';
import { Log } from '@/network/log/Log';

/** Why a scanned link was rejected. */
export enum QRCodeResult {
  expired = 'QRCodeResult.expired',
  invalid = 'QRCodeResult.invalid',
}

/**
 * Codes to sign in another device are links such as "velkor://qr/ID?t=EXPIRY&v=CHECKSUM". The checksum is the last 8 characters
 * of the MD5 of everything before "&v".
 */
const checksumOf = (link: string) => md5Encrypt(link.split('&v', 1)[0] ?? '').slice(-8);

const readOwnLink = (link: string, url: URL): string => {
  const { searchParams, pathname } = url;
  if (searchParams.get('v') !== checksumOf(link)) return QRCodeResult.invalid;
  // In seconds. Links without an expiry are rejected as expired.
  const expiry = Number(searchParams.get('t') ?? 0);
  if (Number.isNaN(expiry)) throw new Error('t is no number');
  if (Math.floor(now() / 1000) >= expiry) return QRCodeResult.expired;
  return pathname.split('/').find(Boolean) ?? QRCodeResult.invalid;
};

/**
 * Reads a scanned link. Returns the id of a code to sign in another device, or the reason of a rejection (`QRCodeResult`). Opens
 * links to pages of the exchange itself, and returns "toWebView".
 */
export const extractQRCodeId = (link: unknown): string => {
  if (typeof link !== 'string' || !link.includes('://')) return QRCodeResult.invalid;
  try {
    const url = new URL(link);
    if (url.protocol === ownScheme) return readOwnLink(link, url);
    if (!/^https?:$/.test(url.protocol) || !isOwnHost(url.host)) return QRCodeResult.invalid;
    navigate('webview', { url: url.href });
    return 'toWebView';
  } catch (error) {
    Log.e('extractQRCodeId', link, error);
    return QRCodeResult.invalid;
  }
};
