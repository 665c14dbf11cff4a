import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { BiometryUtils } from './BiometryUtils';
import { boundKeyQuery } from './boundKeyQuery';
import { getKeysMd5 } from './getKeysMd5';
import { usePasscodeEnableStatus } from './usePasscodeEnableStatus';
import { usePublicKey } from './usePublicKey';
import { useSupportedBiometry } from './useSupportedBiometry';

/**
 * Whether the user can confirm operations of the on-chain wallet by fingerprint, face or passcode. This requires a key on the
 * device that is registered with the account ("bound"). Undefined for guests, while inactive and while loading. A new `trigger`
 * checks again.
 */
export const useBiometricBound = (active: boolean, trigger?: unknown): boolean | undefined => {
  const digest = getKeysMd5(usePublicKey(active, trigger));
  const checkTrigger = [active, trigger].join();
  const { isSupport } = useSupportedBiometry(checkTrigger);
  const canUsePasscode = usePasscodeEnableStatus(checkTrigger);
  const userId = useAccountInfoUserId();

  // Depending on its brand and system, a device protects the key by its sensor (for fingerprints or faces) or its passcode.
  const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
  // Android 9 and 10 are only supported by the wallet.
  const isOldAndroid = BiometryUtils.isSpecialSupportTrelm();
  const usesSensor = BiometryUtils.isDeviceInSafeList() || isOldAndroid;
  const isEnabled = Boolean(userId && active);
  /** Undefined while this is being checked. */
  const canProtectKey = usesSensor ? isSupport : usesPasscode && canUsePasscode;
  const { data, isError } = useQuery({
    ...boundKeyQuery(digest ?? ''),
    enabled: isEnabled && Boolean(canProtectKey && digest),
  });

  if (!isEnabled) return undefined;
  if (!canProtectKey) return canProtectKey;
  const hasNoKey = digest === '';
  if (hasNoKey || (isError && data === undefined)) return false;
  return data;
};
