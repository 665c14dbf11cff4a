import { BiometryUtils } from './BiometryUtils';
import { useSupportedBiometry } from './useSupportedBiometry';

/** Whether the user can confirm operations of the on-chain wallet on this device. Stays in the loading state until `active`. */
export const useSupportBiometricAuthForTrelm = (active: boolean) => {
  const { isSupport, canEnable } = useSupportedBiometry(active);
  const isSupportLoading = !active || isSupport === undefined;
  const usesSensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const isSupportTrelm =
    !isSupportLoading &&
    (BiometryUtils.isDeviceInPasscodeList() || (usesSensor && Boolean(isSupport || canEnable)));
  return { isSupportTrelm, isSupportLoading };
};
