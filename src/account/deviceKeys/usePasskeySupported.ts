import { defer } from 'rxjs';
import { isPasskeySupported } from './isPasskeySupported';
import { useDeviceQuery } from './useDeviceQuery';

const queryPasskeySupport = () => defer(isPasskeySupported);

/** Whether this device can store passkeys. False while loading. */
export const usePasskeySupported = (): boolean => useDeviceQuery(queryPasskeySupport) ?? false;
