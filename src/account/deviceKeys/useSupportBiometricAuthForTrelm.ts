import { BiometryUtils } from './BiometryUtils';
import { useSupportedBiometry } from './useSupportedBiometry';

/** Whether the user can confirm operations of the on-chain wallet on this device. Stays in the loading state until `active`. */
export const useSupportBiometricAuthForTrelm = (active: boolean) => {
  const { isSupport, canEnable } = useSupportedBiometry(active);
  const isSupportLoading = !active || isSupport === undefined;
  // iPhones, trusted Android brands, and Android 9 and 10. Other new Android devices use the passcode, and need no sensor.
  const usesSensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
  // `canEnable`: a sensor that the user has yet to set up counts, too.
  const canUseSensor = usesSensor && Boolean(isSupport || canEnable);
  const isSupportTrelm = !isSupportLoading && (BiometryUtils.isDeviceInPasscodeList() || canUseSensor);
  return { isSupportTrelm, isSupportLoading };
};
