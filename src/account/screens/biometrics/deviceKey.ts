import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { $st } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';

/** The servers' name for the protection of this device's key. `sensor`: type that the phone reports; only matters on iOS. */
export const keyTypeOf = (sensor?: string): BiometricType => {
  // The passcode protects the keys of phones in this list, instead of biometrics.
  if (BiometryUtils.isDeviceInPasscodeList()) return BiometricType.Passcode;
  return Constants.isIos && sensor !== 'TouchID' ? BiometricType.FaceId : BiometricType.TouchId;
};

/** Returns the public key of this device. Creates a key pair if there is none, or if its public half is lost. */
export const ensureDeviceKey = async (): Promise<string> => {
  const keys = BiometryUtils.getBiometrics();
  const { keysExist } = await keys.biometricKeysExist();
  const existingKey = keysExist && (await keys.getBiometricKey());
  if (existingKey) return existingKey;
  if (keysExist) await keys.deleteKeys();
  const { publicKey } = await keys.createKeys({
    promptMessage: $st('biometrics_auth_prompt'),
    useDeviceCredentialsOnly: BiometryUtils.isDeviceInPasscodeList(),
  });
  await keys.saveBiometricKey(publicKey);
  return publicKey;
};
