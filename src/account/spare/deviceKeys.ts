// Spare: not used by any view at present.

import { defer, EMPTY, filter, map, switchMap } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useDeviceQuery } from '@/account/deviceKeys/useDeviceQuery';
import { useKeysExist } from '@/account/deviceKeys/useKeysExist';
import { $st } from '@/base/texts/translate';

/** Asks the user to unlock the device key and signs the payload with it. A new payload or prompt asks again. */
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
        // Devices on this list protect the key by their passcode, as their sensors aren't trusted.
        useDeviceCredentialsOnly: BiometryUtils.isDeviceInPasscodeList(),
      }),
    ).pipe(
      filter(({ success }) => success),
      map(({ signature }) => signature ?? ''),
    );
  const inputs = JSON.stringify([promptMessage, payload, cancelButtonText]);
  // Starts again when `inputs` or `keysExist` change.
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
    // `createKeys` doesn't store the public key.
    switchMap(({ publicKey }) => defer(() => keys.saveBiometricKey(publicKey)).pipe(map(() => publicKey))),
  );
};

/**
 * Creates a key pair if the device has none, and returns its public key. Empty until then, and if there already was one. A new
 * `trigger` checks again.
 */
export const useGenerateKey = (trigger?: unknown): string => useDeviceQuery(createMissingKey, trigger) ?? '';
