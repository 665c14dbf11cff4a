import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { BiometryUtils } from './BiometryUtils';
import { boundKeyQuery } from './boundKeyQuery';
import { getKeysMd5 } from './getKeysMd5';
import { usePasscodeEnableStatus } from './usePasscodeEnableStatus';
import { usePublicKey } from './usePublicKey';
import { useSupportedBiometry } from './useSupportedBiometry';

/**
 * Whether the key of this device is bound to the account. Undefined for guests, while inactive and while loading. A new `trigger`
 * checks again.
 */
export const useBiometricBound = (active: boolean, trigger?: unknown): boolean | undefined => {
  const digest = getKeysMd5(usePublicKey(active, trigger));
  const checkTrigger = [active, trigger].join();
  const { isSupport } = useSupportedBiometry(checkTrigger);
  const canUsePasscode = usePasscodeEnableStatus(checkTrigger);
  const userId = useAccountInfoUserId();

  // Depending on its brand and system, a device protects the key by its sensor or its passcode.
  const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
  const usesSensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const isEnabled = Boolean(userId && active);
  const canProtectKey = usesSensor ? isSupport : usesPasscode && canUsePasscode;
  const { data, isError } = useQuery({
    ...boundKeyQuery(digest ?? ''),
    enabled: isEnabled && Boolean(canProtectKey && digest),
  });

  if (!isEnabled) return undefined;
  // False if the device can't protect a key, undefined while this is being checked.
  if (!canProtectKey) return canProtectKey;
  const hasNoKey = digest === '';
  if (hasNoKey || (isError && data === undefined)) return false;
  return data;
};
