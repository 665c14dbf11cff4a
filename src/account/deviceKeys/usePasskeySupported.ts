import { defer } from 'rxjs';
import { isPasskeySupported } from './isPasskeySupported';
import { useAnswer } from './useAnswer';

const check = () => defer(isPasskeySupported);

/** Whether this phone can keep passkeys; false until that is known. */
export const usePasskeySupported = (): boolean => useAnswer(check) ?? false;
