import type { Translate } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';
import { type BiometricKeys, biometricKeys } from '@/platform/proof/biometricKeys';

/** Brands whose sensors are trusted to guard a key. */
const safeBrands = new Set(['google', 'samsung', 'redmi', 'xiaomi']);

const isSafeBrand = () => safeBrands.has(Constants.brand.toLowerCase());
/** Android's API level: 28 is Android 9, 30 is Android 11. */
const apiLevel = () => Number(Constants.os_api);

/** Only the passcode could protect a key on these phones. */
const hasUntrustedSensor = () => Constants.isAndroid && !isSafeBrand() && apiLevel() >= 30;

/** Decides how the device protects its key. The three lists don't overlap; old devices are on none. */
export const BiometryUtils = {
  getBiometrics: (): BiometricKeys => biometricKeys,
  /** The key is protected by biometrics. */
  isDeviceInSafeList: (): boolean =>
    Constants.isIos ||
    // A browser that simulates the sensor, in development builds only.
    BiometryUtils.getBiometrics().isSimulated === true ||
    (Constants.isAndroid && isSafeBrand() && apiLevel() >= 30),
  /** The key is protected by the passcode only. */
  isDeviceInPasscodeList: (): boolean =>
    hasUntrustedSensor() && BiometryUtils.getBiometrics().canUsePasscode === true,
  /** Nothing can protect a key: codes confirm everything, also in the on-chain wallet. */
  isDeviceWithoutKey: (): boolean =>
    hasUntrustedSensor() && BiometryUtils.getBiometrics().canUsePasscode !== true,
  /** Android 9 and 10: biometrics can confirm operations of the on-chain wallet. */
  isSpecialSupportTrelm: (): boolean => Constants.isAndroid && (apiLevel() === 28 || apiLevel() === 29),

  /** Display name of the protection, such as "Fingerprint". Empty for devices that are on neither of the first two lists. */
  getTypeName: (translate: Translate, sensor?: string): string => {
    if (BiometryUtils.isDeviceInPasscodeList()) return translate('biometrics_passcode');
    if (!BiometryUtils.isDeviceInSafeList()) return '';
    const isFingerprint = Constants.isAndroid || sensor === 'TouchID';
    return translate(isFingerprint ? 'biometrics_fingerprint' : 'biometrics_faceid');
  },
};
