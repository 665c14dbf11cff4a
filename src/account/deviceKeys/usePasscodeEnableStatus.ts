import { catchError, defer, map, of } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

const queryPasscode = () =>
  defer(() => BiometryUtils.getBiometrics().isSensorAvailable(true)).pipe(
    map(({ available }) => available),
    catchError(() => of(false)),
  );

/** Whether the device's passcode can protect a key. Undefined while loading. */
export const usePasscodeEnableStatus = (trigger?: unknown): boolean | undefined =>
  useDeviceQuery(queryPasscode, undefined, trigger);
