import { Constants } from '@/platform/build/constants';

const scopes = [
  'https://www.googleapis.com/auth/userinfo.email',
  'https://www.googleapis.com/auth/userinfo.profile',
];

/** Where Google sends people back to the app. */
const getRedirectUri = (page: string) =>
  `${process.env.EXPO_PUBLIC_SHORT_LINK_HOST ?? ''}/sl/download?page=${page}`;

/** What this edition is to Google: settings of the build. */
export const getGoogleAuthData = () => {
  const clientId = Constants.googleAuthClientId;
  return {
    requestTokenURL: process.env.EXPO_PUBLIC_GOOGLE_TOKEN_URL ?? '',
    clientId,
    client_secret: process.env.EXPO_PUBLIC_GOOGLE_CLIENT_SECRET ?? '',
    grant_type: 'authorization_code',
    getRedirectUri,
    /** The state comes back with the redirect, and tells that it belongs to this attempt. */
    getAuthURL: (page: string, state: string) =>
      [
        `${process.env.EXPO_PUBLIC_GOOGLE_AUTH_URL ?? ''}?redirect_uri=${getRedirectUri(page)}`,
        'response_type=code',
        `client_id=${clientId}`,
        `scope=${[...scopes, 'openid'].join('+')}`,
        `state=${state}`,
      ].join('&'),
  };
};
