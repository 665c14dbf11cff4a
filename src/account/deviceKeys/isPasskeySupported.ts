import { Constants } from '@/platform/build/constants';
import { isGooglePlayServicesAvailable, Passkey } from '@/platform/proof/passkeyModule';

/** Whether this phone can keep passkeys. */
export const isPasskeySupported = async (): Promise<boolean> => {
  const hasKeeper = !Constants.isAndroid || (await isGooglePlayServicesAvailable());
  return hasKeeper && Passkey.isSupported();
};
