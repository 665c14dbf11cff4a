import { Log } from '@/network/log/Log';

/** Settings of the account service's client. */
export const HMAccountConfig = {
  DEBUG: false,
  log: (text: string) => {
    if (HMAccountConfig.DEBUG) Log.i('account', text);
  },
  /** Encrypts the verifiers of new passwords if the service sends no key of its own. */
  RSAPublicKey: process.env.EXPO_PUBLIC_ACCOUNT_KEY ?? '',
};
