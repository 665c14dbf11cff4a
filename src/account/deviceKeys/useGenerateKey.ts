import { defer, filter, map, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { BiometryUtils } from './BiometryUtils';
import { useAnswer } from './useAnswer';

const createMissingKey = () => {
  const keys = BiometryUtils.getBiometrics();
  return defer(() => keys.biometricKeysExist()).pipe(
    filter(({ keysExist }) => !keysExist),
    switchMap(() =>
      keys.createKeys({
        promptMessage: $st('biometrics_auth_prompt'),
        useDeviceCredentialsOnly: BiometryUtils.isDeviceInPasscodeList(),
      }),
    ),
    // The key counts once it is kept: one that nobody can name again would be lost.
    switchMap(({ publicKey }) => defer(() => keys.saveBiometricKey(publicKey)).pipe(map(() => publicKey))),
  );
};

/** Makes a key pair on a phone that has none, and gives its public key; empty until then. */
export const useGenerateKey = (trigger?: unknown): string =>
  useAnswer(createMissingKey, undefined, trigger) ?? '';
