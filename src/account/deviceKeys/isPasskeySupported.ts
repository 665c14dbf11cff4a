import { Constants } from '@/platform/constants';
import { isGooglePlayServicesAvailable, Passkey } from '@/platform/passkeyModule';

/** Whether this phone can keep passkeys. */
export const isPasskeySupported = async (): Promise<boolean> => {
  const hasKeeper = !Constants.isAndroid || (await isGooglePlayServicesAvailable());
  return hasKeeper && Passkey.isSupported();
};
