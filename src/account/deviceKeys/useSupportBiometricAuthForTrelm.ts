import { BiometryUtils } from './BiometryUtils';
import { useSupportedBiometry } from './useSupportedBiometry';

/** Whether the user can confirm operations of the on-chain wallet on this device. Stays in the loading state until `active`. */
export const useSupportBiometricAuthForTrelm = (active: boolean) => {
  const { isSupport, canEnable } = useSupportedBiometry(active);
  const isSupportLoading = !active || isSupport === undefined;
  // Devices with trusted sensors, and Android 9 and 10. Other new Android devices use the passcode, and need no sensor.
  const usesSensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  const isSupportTrelm =
    !isSupportLoading &&
    (BiometryUtils.isDeviceInPasscodeList() || (usesSensor && Boolean(isSupport || canEnable)));
  return { isSupportTrelm, isSupportLoading };
};
