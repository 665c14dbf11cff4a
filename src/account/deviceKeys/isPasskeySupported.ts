/*
 * Combines two checks: Android needs Google Play services first, and then the passkey module
 * decides, as it does elsewhere.
 */
import { Constants } from '@/platform/build/constants';
import { isGooglePlayServicesAvailable, Passkey } from '@/platform/proof/passkeyModule';

/** Whether this device can store passkeys. */
export const isPasskeySupported = async (): Promise<boolean> => {
  const hasProvider = !Constants.isAndroid || (await isGooglePlayServicesAvailable());
  return hasProvider && Passkey.isSupported();
};
