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
  redirectUrl: string,
  callback: string,
  expectedToken: string,
): SocialPermission | undefined => {
  const [target, query = ''] = redirectUrl.split(/[?#]/);
  if (target !== callback) return undefined;
  const redirectParams = new URLSearchParams(query);
  const [oauth_token, oauth_verifier] = [
    redirectParams.get('oauth_token'),
    redirectParams.get('oauth_verifier'),
  ];
  return oauth_token && oauth_token === expectedToken && oauth_verifier
    ? { oauth_token, oauth_verifier }
    : undefined;
};

const key = 'KEY_TWITTER_OAUTH_INFO';
const read = (): SocialPermission | undefined => {
  const storedPermission = StorageUtils.getObject<unknown>(key);
  if (!isRecord(storedPermission)) return undefined;
  const { oauth_token, oauth_verifier } = storedPermission;
  return typeof oauth_token === 'string' && typeof oauth_verifier === 'string'
    ? { oauth_token, oauth_verifier }
    : undefined;
};

const permissionState = createLiveValue(read());
// A sign-out also deletes the stored permission, but only after this event, so it is read a moment later.
userChange$.subscribe(() => queueMicrotask(() => permissionState.set(read())));

export const useSocialPermission = permissionState.use;

export const TwitterUtils = {
  getTwitterOauthInfoCache: permissionState.get,
  /** `undefined` removes the permission. */
  setTwitterOauthInfoCache: (permission: SocialPermission | undefined) => {
    permissionState.set(permission);
    if (permission) StorageUtils.setObject(key, permission);
    else StorageUtils.remove(key);
  },
};
