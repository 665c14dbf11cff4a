import { BiometryUtils } from './BiometryUtils';

/** Deletes the key of earlier versions on phones that can't protect one: the system would release it without asking the user. */
export const deleteUnprotectedKey = async () => {
  const keys = BiometryUtils.getBiometrics();
  if (BiometryUtils.isDeviceWithoutKey() && (await keys.biometricKeysExist()).keysExist)
    await keys.deleteKeys();
};
