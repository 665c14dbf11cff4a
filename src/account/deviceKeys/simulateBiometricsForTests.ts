/*
 * Holds one key pair in closure variables that the methods share, so each call to
 * `simulateBiometrics` starts without keys. `createKeys` sets the secret, which `createSignature`
 * needs and `deleteKeys` clears.
 */
import { publicKeyOf, signWith } from '@/platform/proof/biometricKeyPair';
import type { BiometricKeys, SensorCheck } from '@/platform/proof/biometricKeys';

/**
 * For tests: simulates a device with a real key pair, whose user always confirms. Return it from `BiometryUtils.getBiometrics`.
 */
export const simulateBiometrics = (sensor: SensorCheck = { available: true, biometryType: 'FaceID' }) => {
  let secret: string | undefined;
  // Only `saveBiometricKey` fills this: after `createKeys` alone, `getBiometricKey` still gives an
  // empty string.
  let storedPublicKey = '';
  const keys: BiometricKeys = {
    canUsePasscode: true,
    isSensorAvailable: async () => sensor,
    biometricKeysExist: async () => ({ keysExist: secret !== undefined }),
    createKeys: async () => {
      // `btoa` rejects characters above 255, so each random byte becomes one character first.
      secret = btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(32))));
      return { publicKey: await publicKeyOf(secret) };
    },
    createSignature: async ({ payload }) => {
      // Before `createKeys` or after `deleteKeys`, the promise rejects.
      if (!secret) throw new Error('Key permanently invalidated');
      return { success: true, signature: await signWith(secret, payload) };
    },
    deleteKeys: async () => {
      secret = undefined;
      storedPublicKey = '';
      return { keysDeleted: true };
    },
    getBiometricKey: async () => storedPublicKey,
    saveBiometricKey: async (publicKey) => {
      storedPublicKey = publicKey;
    },
  };
  return keys;
};
