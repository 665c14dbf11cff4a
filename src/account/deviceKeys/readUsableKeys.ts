import { queries } from '@/network/query/queries';
import { BiometryUtils } from './BiometryUtils';
import { boundKeyQuery } from './boundKeyQuery';
import { getKeysMd5 } from './getKeysMd5';
import { isPasskeySupported } from './isPasskeySupported';
import { toSupportedBiometry } from './useSupportedBiometry';

/** Undefined if the device has no key. */
const readKeyDigest = async () =>
  getKeysMd5(await BiometryUtils.getBiometrics().getBiometricKey()) || undefined;

/** Whether the key is bound to the account, and the sensor or passcode that protects it is available. */
const isKeyUsable = async (digest: string) => {
  // On some phones, only the passcode can protect the key, as the app doesn't trust their fingerprint sensor.
  const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
  const sensorCheck = await BiometryUtils.getBiometrics().isSensorAvailable(usesPasscode);
  const canProtectKey = usesPasscode ? sensorCheck.available : toSupportedBiometry(sensorCheck).isSupport;
  return canProtectKey === true && queries.fetch(boundKeyQuery(digest));
};

const withFallback = async <Value>(request: Promise<Value>, fallback: Value): Promise<Value> =>
  request.catch(() => fallback);

/** What this device offers to verify an action, besides codes. Errors count as not available. */
export const readUsableKeys = async () => {
  const digest = await withFallback(readKeyDigest(), undefined);
  const canUseKey =
    (await withFallback(isPasskeySupported(), false)) ||
    (digest !== undefined && (await withFallback(isKeyUsable(digest), false)));
  return {
    /** Identifies the device's key, even if it can't be used. */
    digest,
    /** The user can verify with a passkey or with the device's key. */
    canUseKey,
  };
};
