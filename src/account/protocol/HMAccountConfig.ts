import { Log } from '@/network/log/Log';

/** Settings of the account service's client. */
export const HMAccountConfig = {
  DEBUG: false,
  log: (text: string) => {
    if (HMAccountConfig.DEBUG) Log.i('account', text);
  },
  /** Public key that encrypts the SRP verifier of a new password, unless the service sends a key of its own. */
  RSAPublicKey: process.env.EXPO_PUBLIC_ACCOUNT_KEY ?? '',
};
