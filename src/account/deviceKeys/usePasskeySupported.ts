import { defer } from 'rxjs';
import { isPasskeySupported } from './isPasskeySupported';
import { useDeviceQuery } from './useDeviceQuery';

const check = () => defer(isPasskeySupported);

/** Whether this phone can keep passkeys; false until that is known. */
export const usePasskeySupported = (): boolean => useDeviceQuery(check) ?? false;
