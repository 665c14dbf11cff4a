/*
 * Requests a signature for the payload once `useKeysExist` reports a key pair; until then, `EMPTY`
 * keeps the device from being asked.
 */
import { defer, EMPTY, filter, map } from 'rxjs';
import { BiometryUtils } from './BiometryUtils';
import { useAnswer } from './useAnswer';
import { useKeysExist } from './useKeysExist';

/** Has the user unlock this phone's key, which signs the payload. Another payload or prompt asks again. */
export const useSignature = (
  promptMessage: string,
  payload: string,
  cancelButtonText: string,
): string | undefined => {
  const keysExist = useKeysExist();
  // An unsuccessful response emits nothing, while a success without a signature gives an empty
  // string.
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
  // JSON keeps the texts apart: "a", "bc" and "ab", "c" differ here, though joined they would
  // match.
  const inputs = JSON.stringify([promptMessage, payload, cancelButtonText]);
  return useAnswer(() => (keysExist ? sign() : EMPTY), inputs, keysExist);
};
