import { catchError, defer, EMPTY, of } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

const queryPublicKey = () =>
  defer(() => BiometryUtils.getBiometrics().getBiometricKey()).pipe(catchError(() => of('')));

/**
 * The public key of this device. Empty if there is none, undefined while loading. Reads it again whenever `trigger` changes, but
 * only while `active`; otherwise the last one is kept.
 */
export const usePublicKey = (active: boolean, trigger?: unknown): string | undefined =>
  useDeviceQuery(() => (active ? queryPublicKey() : EMPTY), active, trigger);
