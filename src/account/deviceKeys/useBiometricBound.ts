import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';
import { BiometryUtils } from './BiometryUtils';
import { boundKeyQuery } from './boundKeyQuery';
import { getKeysMd5 } from './getKeysMd5';
import { usePasscodeEnableStatus } from './usePasscodeEnableStatus';
import { usePublicKey } from './usePublicKey';
import { useSupportedBiometry } from './useSupportedBiometry';

/** Whether the device can protect a key. Undefined while loading. A new `trigger` checks again. */
const useCanProtectKey = (trigger: string): boolean | undefined => {
  const { isSupport: canUseSensor } = useSupportedBiometry(trigger);
  const canUsePasscode = usePasscodeEnableStatus(trigger);
  // Two lists of brands and systems decide whether a device uses its sensor (for fingerprints or faces) or its passcode. Android 9
  // and 10 are on neither list. They use the sensor, too, but only for the on-chain wallet.
  const isAndroid9Or10 = BiometryUtils.isSpecialSupportTrelm();
  const usesSensor = BiometryUtils.isDeviceInSafeList() || isAndroid9Or10;
  if (usesSensor) return canUseSensor;
  return BiometryUtils.isDeviceInPasscodeList() && canUsePasscode;
};

/**
 * Whether the user can confirm operations of the on-chain wallet by fingerprint, face or passcode. This requires a key on the
 * device that is registered with the account ("bound"). Undefined for guests, while inactive and while loading. A new `trigger`
 * checks again.
 */
export const useBiometricBound = (active: boolean, trigger?: unknown): boolean | undefined => {
  /** Identifies the device's key. Empty if there is none, undefined while loading. */
  const keyDigest = getKeysMd5(usePublicKey(active, trigger));
  const canProtectKey = useCanProtectKey([active, trigger].join());
  const userId = useAccountInfoUserId();
  const isEnabled = Boolean(userId && active);
  const { data: isBound, isError } = useQuery({
    ...boundKeyQuery(keyDigest ?? ''),
    enabled: isEnabled && Boolean(canProtectKey && keyDigest),
  });

  if (!isEnabled || canProtectKey === undefined) return undefined;
  const hasNoKey = keyDigest === '';
  if (!canProtectKey || hasNoKey) return false;
  // If the first request has failed, the key counts as not bound. Later errors leave the last response unchanged.
  if (isError && isBound === undefined) return false;
  return isBound;
};
