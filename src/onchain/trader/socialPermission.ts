import { createLiveValue } from '@/base/store/liveValue';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';

/** The user lets the wallet see whom they follow on the network outside. */
export interface SocialPermission {
  oauth_token: string;
  oauth_verifier: string;
}

export const TwitterConfig = {
  /** Where the network's page leads back to, as the wallet's service has told it. Without it nobody can be asked. */
  callback: process.env.EXPO_PUBLIC_SOCIAL_CALLBACK,
};

/** The permission with which a page leads back, if that is the one that was asked for: anybody can make up an address. */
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
// It goes with its user, on the phone and here.
userChange$.subscribe(() => queueMicrotask(() => kept.set(read())));

export const useSocialPermission = kept.use;

export const TwitterUtils = {
  getTwitterOauthInfoCache: kept.get,
  /** Keeps the last one; nothing forgets it. */
  setTwitterOauthInfoCache: (permission: SocialPermission | undefined) => {
    kept.set(permission);
    if (permission) StorageUtils.setObject(key, permission);
    else StorageUtils.remove(key);
  },
};
