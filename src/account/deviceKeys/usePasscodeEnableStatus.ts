import { catchError, defer, map, of } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

const check = () =>
  defer(() => BiometryUtils.getBiometrics().isSensorAvailable(true)).pipe(
    map(({ available }) => available),
    catchError(() => of(false)),
  );

/** Whether the phone's passcode can guard a key; nothing until that is known. */
export const usePasscodeEnableStatus = (trigger?: unknown): boolean | undefined =>
  useDeviceQuery(check, undefined, trigger);
