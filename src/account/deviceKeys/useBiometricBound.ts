import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { BiometryUtils } from './BiometryUtils';
import { boundKey } from './boundKey';
import { getKeysMd5 } from './getKeysMd5';
import { usePasscodeEnableStatus } from './usePasscodeEnableStatus';
import { usePublicKey } from './usePublicKey';
import { useSupportedBiometry } from './useSupportedBiometry';

/** Whether the account knows this phone's key; nothing for guests, while not active, and until it is known. */
export const useBiometricBound = (active: boolean, trigger?: unknown): boolean | undefined => {
  const digest = getKeysMd5(usePublicKey(active, trigger));
  const moment = [active, trigger].join();
  const { isSupport } = useSupportedBiometry(moment);
  const canUsePasscode = usePasscodeEnableStatus(moment);
  const userId = useAccountInfoUserId();

  const isByPasscode = BiometryUtils.isDeviceInPasscodeList();
  const isBySensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const isAsked = Boolean(userId && active);
  const canGuard = isBySensor ? isSupport : isByPasscode && canUsePasscode;
  const { data, isError } = useQuery({
    ...boundKey(digest ?? ''),
    enabled: isAsked && Boolean(canGuard && digest),
  });

  if (!isAsked) return undefined;
  if (!canGuard) return canGuard;
  return digest === '' ? false : (data ?? (isError ? false : undefined));
};
