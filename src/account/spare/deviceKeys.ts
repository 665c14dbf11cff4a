import { defer, EMPTY, filter, map, switchMap } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useDeviceQuery } from '@/account/deviceKeys/useDeviceQuery';
import { useKeysExist } from '@/account/deviceKeys/useKeysExist';
import { $st } from '@/base/texts/translate';

// Spare: no view asks for the phone's keys in these ways today.

/** Has the user unlock this phone's key, which signs the payload. Another payload or prompt asks again. */
export const useSignature = (
  promptMessage: string,
  payload: string,
  cancelButtonText: string,
): string | undefined => {
  const keysExist = useKeysExist();
  const sign = () =>
    defer(() =>
      BiometryUtils.getBiometrics().createSignature({
        promptMessage,
        payload,
        cancelButtonText,
        useDeviceCredentialsOnly: BiometryUtils.isDeviceInPasscodeList(),
      }),
    ).pipe(
      filter(({ success }) => success),
      map(({ signature }) => signature ?? ''),
    );
  const inputs = JSON.stringify([promptMessage, payload, cancelButtonText]);
  return useDeviceQuery(() => (keysExist ? sign() : EMPTY), inputs, keysExist);
};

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
  useDeviceQuery(createMissingKey, undefined, trigger) ?? '';
