import type { Translate } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';
import { type BiometricKeys, biometricKeys } from '@/platform/proof/biometricKeys';

/** Brands whose sensors are trusted to guard a key. */
const safeBrands = new Set(['google', 'samsung', 'redmi', 'xiaomi']);

const isSafeBrand = () => safeBrands.has(Constants.brand.toLowerCase());
const apiLevel = () => Number(Constants.os_api);

/** Which kind of key a phone gets. The three lists don't overlap, and older phones are on none. */
export const BiometryUtils = {
  getBiometrics: (): BiometricKeys => biometricKeys,
  /** Its key is guarded by biometrics. */
  isDeviceInSafeList: (): boolean =>
    Constants.isIos ||
    BiometryUtils.getBiometrics().isLent === true ||
    (Constants.isAndroid && isSafeBrand() && apiLevel() >= 30),
  /** Its key is guarded by the passcode only. */
  isDeviceInPasscodeList: (): boolean => Constants.isAndroid && !isSafeBrand() && apiLevel() >= 30,
  /** Biometrics confirm for the on-chain wallet. */
  isSpecialSupportTrelm: (): boolean => Constants.isAndroid && (apiLevel() === 28 || apiLevel() === 29),

  /** What guards this phone's key, in words. */
  getTypeName: (translate: Translate, sensor?: string): string => {
    if (BiometryUtils.isDeviceInPasscodeList()) return translate('biometrics_passcode');
    if (!BiometryUtils.isDeviceInSafeList()) return '';
    const isFinger = Constants.isAndroid || sensor === 'TouchID';
    return translate(isFinger ? 'biometrics_fingerprint' : 'biometrics_faceid');
  },
};
