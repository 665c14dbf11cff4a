import { catchError, defer, map, of } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

/** `true` also accepts the device's passcode, not only a sensor. */
const queryPasscode = () =>
  defer(() => BiometryUtils.getBiometrics().isSensorAvailable(true)).pipe(
    map(({ available }) => available),
    catchError(() => of(false)),
  );

/** Whether the device's passcode can protect a key. Undefined while loading. A new `trigger` checks again. */
export const usePasscodeEnableStatus = (trigger?: unknown): boolean | undefined =>
  useDeviceQuery(queryPasscode, trigger);
