import { defer, map } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useAnswer } from './useAnswer';

const check = () =>
  defer(() => BiometryUtils.getBiometrics().biometricKeysExist()).pipe(map(({ keysExist }) => keysExist));

/** Whether this phone has a key pair; false until that is known. */
export const useKeysExist = (trigger?: unknown): boolean => useAnswer(check, undefined, trigger) ?? false;
