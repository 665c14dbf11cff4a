import { defer } from 'rxjs';
import { Constants } from '@/platform/constants';
import { isGooglePlayServicesAvailable, Passkey } from '@/platform/passkeyModule';
import { useAnswer } from './useAnswer';

const check = () =>
  defer(async () => {
    const hasKeeper = !Constants.isAndroid || (await isGooglePlayServicesAvailable());
    return hasKeeper && Passkey.isSupported();
  });

/** Whether this phone can keep passkeys; false until that is known. */
export const usePasskeySupported = (): boolean => useAnswer(check) ?? false;
