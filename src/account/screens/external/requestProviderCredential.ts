import type { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { Constants } from '@/platform/build/constants';
import { requestGoogleCredential } from './google/requestGoogleCredential';
import { phoneSignIn } from './phoneSignIn';
import type { ProviderCredential } from './ProviderCredential';
import { requestTelegramCredential } from './telegram/requestTelegramCredential';
import { telegramAddress } from './telegram/telegramAddress';

interface Provider {
  /** Whether the build has the required settings. */
  isConfigured: () => boolean;
  request: () => Promise<ProviderCredential | undefined>;
}

/** `phoneSignIn` is missing in browsers, and in builds without the native module. */
const nativeProvider = (type: 'apple' | 'facebook' | 'line', clientId = ''): Provider => ({
  isConfigured: () => Boolean(clientId && phoneSignIn),
  request: async () => (await phoneSignIn?.signIn(type, clientId)) ?? undefined,
});

const providers: Record<ThirdAccountType, Provider> = {
  google: {
    isConfigured: () =>
      Boolean(
        Constants.googleAuthClientId &&
        process.env.EXPO_PUBLIC_GOOGLE_AUTH_URL &&
        process.env.EXPO_PUBLIC_GOOGLE_TOKEN_URL &&
        // Google redirects to this host after the sign-in.
        process.env.EXPO_PUBLIC_SHORT_LINK_HOST,
      ),
    request: requestGoogleCredential,
  },
  apple: nativeProvider('apple', process.env.EXPO_PUBLIC_APPLE_CLIENT_ID),
  facebook: nativeProvider('facebook', process.env.EXPO_PUBLIC_FACEBOOK_APP_ID),
  line: nativeProvider('line', process.env.EXPO_PUBLIC_LINE_CHANNEL_ID),
  telegram: { isConfigured: () => telegramAddress() !== undefined, request: requestTelegramCredential },
};

export const isProviderAvailable = (type: ThirdAccountType): boolean => providers[type].isConfigured();

/** Signs the user in at the provider. Undefined if the user cancels. */
export const requestProviderCredential = (type: ThirdAccountType): Promise<ProviderCredential | undefined> =>
  providers[type].request();
