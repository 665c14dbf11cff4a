import { AccountManager } from '@/account/signedIn/AccountManager';
import { BiometryUtils } from './BiometryUtils';
import { boundKeys } from './getKeysMd5';

/** Query: whether the device key with this digest is bound to the account. Some phones protect it by the passcode only. */
export const boundKeyQuery = (digest: string) => ({
  key: [...boundKeys, digest],
  queryFn: async (): Promise<boolean> => {
    const { has_biometric_keys: keys } = await AccountManager.shared.hasBoundBiometrics([digest]);
    return BiometryUtils.isDeviceInPasscodeList() ? keys.Passcode : keys.FaceId || keys.TouchId;
  },
});
