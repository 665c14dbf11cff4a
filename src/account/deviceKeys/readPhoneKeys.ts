import { queries } from '@/network/query/queries';
import { BiometryUtils } from './BiometryUtils';
import { boundKey } from './boundKey';
import { getKeysMd5 } from './getKeysMd5';
import { isPasskeySupported } from './isPasskeySupported';
import { readSensorCheck } from './useSupportedBiometry';

/** By which the server knows this phone's key; nothing where it has none. */
const readKeyDigest = async () =>
  getKeysMd5(await BiometryUtils.getBiometrics().getBiometricKey()) || undefined;

/** Whether the account knows the phone's key, and the phone can let its user use it now. */
const isKeyUsable = async (digest: string) => {
  const isByPasscode = BiometryUtils.isDeviceInPasscodeList();
  const check = await BiometryUtils.getBiometrics().isSensorAvailable(isByPasscode);
  const canGuard = isByPasscode ? check.available : readSensorCheck(check).isSupport;
  return canGuard === true && queries.fetch(boundKey(digest));
};

const orElse = async <Answer>(answer: Promise<Answer>, other: Answer): Promise<Answer> =>
  answer.catch(() => other);

/** With what the user of this phone can prove an action, beside codes. Whatever can't be read counts as not there. */
export const readPhoneKeys = async () => {
  const digest = await orElse(readKeyDigest(), undefined);
  const canUseKey =
    (await orElse(isPasskeySupported(), false)) ||
    (digest !== undefined && (await orElse(isKeyUsable(digest), false)));
  return { digest, canUseKey };
};
