import { Log } from '@/network/log/Log';

/** Settings of the account service's client, for the whole app. */
export const HMAccountConfig = {
  DEBUG: false,
  log: (text: string) => {
    if (HMAccountConfig.DEBUG) Log.i('account', text);
  },
  /** Enciphers new passwords' verifiers where the service sends no key of its own. */
  RSAPublicKey: process.env.EXPO_PUBLIC_ACCOUNT_KEY ?? '',
};
