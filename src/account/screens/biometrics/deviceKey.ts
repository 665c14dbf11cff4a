import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { $st } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';

/** What guards this phone's key, as the servers call it. */
export const keyTypeOf = (sensor?: string): BiometricType => {
  if (BiometryUtils.isDeviceInPasscodeList()) return BiometricType.Passcode;
  return Constants.isIos && sensor !== 'TouchID' ? BiometricType.FaceId : BiometricType.TouchId;
};

/** The public key of this phone. One that nobody can name any more is made anew. */
export const ensureDeviceKey = async (): Promise<string> => {
  const keys = BiometryUtils.getBiometrics();
  const { keysExist } = await keys.biometricKeysExist();
  const known = keysExist && (await keys.getBiometricKey());
  if (known) return known;
  if (keysExist) await keys.deleteKeys();
  const { publicKey } = await keys.createKeys({
    promptMessage: $st('biometrics_auth_prompt'),
    useDeviceCredentialsOnly: BiometryUtils.isDeviceInPasscodeList(),
  });
  await keys.saveBiometricKey(publicKey);
  return publicKey;
};
