import { createLiveValue } from '@/base/store/liveValue';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** Permission to read the accounts that the user follows on an external network. */
export interface SocialPermission {
  oauth_token: string;
  oauth_verifier: string;
}

export const TwitterConfig = {
  /** URL to which the external page redirects, registered by the wallet's service. Without it, this feature is unavailable. */
  callback: process.env.EXPO_PUBLIC_SOCIAL_CALLBACK,
};

/** Reads the permission from a redirect. The token must match the request, as anyone can open such a URL. */
export const readPermission = (
  address: string,
  callback: string,
  asked: string,
): SocialPermission | undefined => {
  const [place, query = ''] = address.split(/[?#]/);
  if (place !== callback) return undefined;
  const answer = new URLSearchParams(query);
  const [oauth_token, oauth_verifier] = [answer.get('oauth_token'), answer.get('oauth_verifier')];
  return oauth_token && oauth_token === asked && oauth_verifier ? { oauth_token, oauth_verifier } : undefined;
};

const key = 'KEY_TWITTER_OAUTH_INFO';
const read = (): SocialPermission | undefined => {
  const stored = StorageUtils.getObject<unknown>(key);
  if (!isRecord(stored)) return undefined;
  const { oauth_token, oauth_verifier } = stored;
  return typeof oauth_token === 'string' && typeof oauth_verifier === 'string'
    ? { oauth_token, oauth_verifier }
    : undefined;
};

const kept = createLiveValue(read());
// Removed when the user changes.
userChange$.subscribe(() => queueMicrotask(() => kept.set(read())));

export const useSocialPermission = kept.use;

export const TwitterUtils = {
  getTwitterOauthInfoCache: kept.get,
  /** `undefined` removes the permission. */
  setTwitterOauthInfoCache: (permission: SocialPermission | undefined) => {
    kept.set(permission);
    if (permission) StorageUtils.setObject(key, permission);
    else StorageUtils.remove(key);
  },
};
