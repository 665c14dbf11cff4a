import { catchError, defer, map, type Observable, of, startWith } from 'rxjs';
import { Constants } from '@/platform/build/constants';
import type { SensorCheck } from '@/platform/proof/biometricKeys';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

export interface SupportedBiometry {
  /** The sensor can be used now. */
  isSupport?: boolean;
  /** It can, or could once the user has set it up or allowed it. */
  canEnable?: boolean;
  supportType?: string;
  /** After too many wrong tries. */
  isLocked?: boolean;
}

const userCanMend = [
  'BIOMETRIC_ERROR_NONE_ENROLLED',
  'No identities are enrolled',
  'User has denied the use of biometry for this app',
  'Passcode not set',
];

export const readSensorCheck = ({ available, biometryType, error = '' }: SensorCheck): SupportedBiometry => {
  const isKnown = !Constants.isIos || biometryType === 'FaceID' || biometryType === 'TouchID';
  const isLocked = !available && error.includes('Biometry is locked out');
  return {
    supportType: biometryType,
    isSupport: available && isKnown,
    canEnable: available || isLocked || userCanMend.some((reason) => error.includes(reason)),
    isLocked,
  };
};

const check = (known: SupportedBiometry = {}): Observable<SupportedBiometry> =>
  defer(() => BiometryUtils.getBiometrics().isSensorAvailable(false)).pipe(
    map(readSensorCheck),
    catchError(() => of({ ...known, isLocked: false, isSupport: false, canEnable: false })),
    startWith({ ...known, isLocked: false }),
  );

/** Whether this phone knows its user by face or finger. A change of the trigger checks again. */
export const useSupportedBiometry = (trigger?: unknown): SupportedBiometry =>
  useDeviceQuery(check, undefined, trigger) ?? {};
