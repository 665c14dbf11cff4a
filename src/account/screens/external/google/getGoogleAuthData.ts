import { Constants } from '@/platform/build/constants';

const scopes = [
  'https://www.googleapis.com/auth/userinfo.email',
  'https://www.googleapis.com/auth/userinfo.profile',
];

/** The page to which Google redirects after the sign-in. `page` names the provider: "google". */
const getRedirectUri = (page: string) =>
  `${process.env.EXPO_PUBLIC_SHORT_LINK_HOST ?? ''}/sl/download?page=${page}`;

/** Google's settings for this edition, from the build configuration. */
export const getGoogleAuthData = () => {
  const clientId = Constants.googleAuthClientId;
  return {
    requestTokenURL: process.env.EXPO_PUBLIC_GOOGLE_TOKEN_URL ?? '',
    clientId,
    client_secret: process.env.EXPO_PUBLIC_GOOGLE_CLIENT_SECRET ?? '',
    grant_type: 'authorization_code',
    getRedirectUri,
    /** Google returns `state` in the redirect, which shows that the redirect belongs to this sign-in. */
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
