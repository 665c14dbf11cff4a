import { defer, map } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useDeviceQuery } from './useDeviceQuery';

const queryKeysExist = () =>
  defer(() => BiometryUtils.getBiometrics().biometricKeysExist()).pipe(map(({ keysExist }) => keysExist));

/** Whether this device has a key pair. False while loading. A new `trigger` checks again. */
export const useKeysExist = (trigger?: unknown): boolean => useDeviceQuery(queryKeysExist, trigger) ?? false;
