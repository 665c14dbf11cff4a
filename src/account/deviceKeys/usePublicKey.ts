import { catchError, defer, EMPTY, of } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useAnswer } from './useAnswer';

const read = () =>
  defer(() => BiometryUtils.getBiometrics().getBiometricKey()).pipe(catchError(() => of('')));

/** The stored public key of this phone: empty when there is none, nothing until it has been read. */
export const usePublicKey = (active: boolean, trigger?: unknown): string | undefined =>
  useAnswer(() => (active ? read() : EMPTY), active, trigger);
