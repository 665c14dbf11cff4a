import { AccountManager } from '@/account/signedIn/AccountManager';
import { BiometryUtils } from './BiometryUtils';
import { boundKeys } from './getKeysMd5';

/** Asks whether the account knows a key of this phone. */
export const boundKey = (digest: string) => ({
  key: [...boundKeys, digest],
  ask: async (): Promise<boolean> => {
    const { has_biometric_keys: keys } = await AccountManager.shared.hasBoundBiometrics([digest]);
    return BiometryUtils.isDeviceInPasscodeList() ? keys.Passcode : keys.FaceId || keys.TouchId;
  },
});
