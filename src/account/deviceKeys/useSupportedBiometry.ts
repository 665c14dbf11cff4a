import { catchError, defer, map, type Observable, of, startWith } from 'rxjs';
import { Constants } from '@/platform/build/constants';
import type { SensorCheck } from '@/platform/proof/biometricKeys';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

export interface SupportedBiometry {
  /** The sensor can be used now. On iOS, the app only uses Face ID and Touch ID. */
  isSupport?: boolean;
  /** A sensor of any kind works, or will once the user has set it up, permitted it or unlocked it. */
  canEnable?: boolean;
  /** Kind of sensor, such as "FaceID" or "TouchID" on iOS. */
  supportType?: string;
  /** Locked after too many failed attempts. */
  isLocked?: boolean;
}

/** Parts of error texts of the device, for problems that the user can solve in its settings. */
const errorsFixableByUser = [
  'BIOMETRIC_ERROR_NONE_ENROLLED',
  'No identities are enrolled',
  'User has denied the use of biometry for this app',
  'Passcode not set',
];

export const toSupportedBiometry = ({
  available,
  biometryType,
  error = '',
}: SensorCheck): SupportedBiometry => {
  const isKnownSensor = !Constants.isIos || biometryType === 'FaceID' || biometryType === 'TouchID';
  const isLocked = !available && error.includes('Biometry is locked out');
  return {
    supportType: biometryType,
    isSupport: available && isKnownSensor,
    canEnable: available || isLocked || errorsFixableByUser.some((reason) => error.includes(reason)),
    isLocked,
  };
};

/**
 * Emits the previous result until the device responds, but without `isLocked`: the user may have unlocked the sensor since, so
 * only a new result may report a lock.
 */
const queryBiometry = (previous: SupportedBiometry = {}): Observable<SupportedBiometry> =>
  // `false`: asks for sensors only, not for a passcode.
  defer(() => BiometryUtils.getBiometrics().isSensorAvailable(false)).pipe(
    map(toSupportedBiometry),
    catchError(() => of({ ...previous, isLocked: false, isSupport: false, canEnable: false })),
    startWith({ ...previous, isLocked: false }),
  );

/** Whether this device supports face or fingerprint recognition. A new `trigger` checks again. */
export const useSupportedBiometry = (trigger?: unknown): SupportedBiometry =>
  useDeviceQuery(queryBiometry, trigger) ?? {};
