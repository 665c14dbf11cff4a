import { useQuery } from '@/network/query/useQuery';
import { AccountManager } from '../manager/AccountManager';
import { useAccountInfoUserId } from '../state/accountHooks';
import { BiometryUtils } from './BiometryUtils';
import { boundKeys, getKeysMd5 } from './getKeysMd5';
import { usePasscodeEnableStatus } from './usePasscodeEnableStatus';
import { usePublicKey } from './usePublicKey';
import { useSupportedBiometry } from './useSupportedBiometry';

const askServer = async (digest: string, isByPasscode: boolean): Promise<boolean> => {
  const { has_biometric_keys = {} } = await AccountManager.shared.hasBoundBiometrics([digest]);
  const { FaceId, TouchId, Passcode } = has_biometric_keys;
  return Boolean(isByPasscode ? Passcode : FaceId || TouchId);
};

/** Whether the account knows this phone's key; nothing for guests, while not active, and until it is known. */
export const useBiometricBound = (active: boolean, trigger?: unknown): boolean | undefined => {
  const digest = getKeysMd5(usePublicKey(active, trigger));
  const { isSupport } = useSupportedBiometry(active);
  const canUsePasscode = usePasscodeEnableStatus(active);
  const userId = useAccountInfoUserId();

  const isByPasscode = BiometryUtils.isDeviceInPasscodeList();
  const isBySensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const isAsked = Boolean(userId && active);
  const canGuard = isBySensor ? isSupport : isByPasscode && canUsePasscode;
  const { data, isError } = useQuery({
    key: [...boundKeys, digest],
    ask: () => askServer(digest ?? '', isByPasscode),
    enabled: isAsked && Boolean(canGuard && digest),
  });

  if (!isAsked) return undefined;
  if (!canGuard) return canGuard;
  return digest === '' ? false : (data ?? (isError ? false : undefined));
};
