import { catchError, defer, EMPTY, of } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

const read = () =>
  defer(() => BiometryUtils.getBiometrics().getBiometricKey()).pipe(catchError(() => of('')));

/** The stored public key of this phone: empty when there is none, nothing until it has been read. */
export const usePublicKey = (active: boolean, trigger?: unknown): string | undefined =>
  useDeviceQuery(() => (active ? read() : EMPTY), active, trigger);
