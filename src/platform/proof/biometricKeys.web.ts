import { keyValueStore } from '@/platform/store/keyValueStore';
import { publicKeyOf, signWith } from './biometricKeyPair';
import type { BiometricKeys } from './biometricKeys';

const error = 'Browsers have no biometric keys';
const reject = () => Promise.reject(new Error(error));

/** Browsers have no keys protected by biometrics. */
const noKeys: BiometricKeys = {
  isSensorAvailable: async () => ({ available: false, error }),
  biometricKeysExist: async () => ({ keysExist: false }),
  createKeys: reject,
  createSignature: reject,
  deleteKeys: async () => ({ keysDeleted: false }),
  getBiometricKey: async () => '',
  saveBiometricKey: reject,
};

/**
 * Names of the simulated key in the browser's storage, with the prefix of the setting `lent_key` below. `createKeys` stores only
 * the secret; the public key is stored by `saveBiometricKey`.
 */
const secretName = 'lent_key_secret';
const publicName = 'lent_key_public';

/** Simulates a device whose user always confirms. The secret is stored unencrypted, so releases must not include this. */
const simulatedKeys: BiometricKeys = {
  isSimulated: true,
  isSensorAvailable: async () => ({ available: true, biometryType: 'FaceID' }),
  biometricKeysExist: async () => ({ keysExist: keyValueStore.get(secretName) !== undefined }),
  createKeys: async () => {
    const secret = btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(32))));
    keyValueStore.set(secretName, secret);
    return { publicKey: await publicKeyOf(secret) };
  },
  createSignature: async ({ payload }) => {
    const secret = keyValueStore.get(secretName);
    if (!secret) throw new Error('Key permanently invalidated');
    return { success: true, signature: await signWith(secret, payload) };
  },
  deleteKeys: async () => {
    keyValueStore.remove(secretName);
    keyValueStore.remove(publicName);
    return { keysDeleted: true };
  },
  getBiometricKey: async () => keyValueStore.get(publicName) ?? '',
  saveBiometricKey: async (publicKey) => keyValueStore.set(publicName, publicKey),
};

/** Development and test builds simulate a device if `lent_key` is "1" in the browser's storage, as end-to-end tests set it. */
const isSimulated =
  (__DEV__ || process.env.EXPO_PUBLIC_LENT_KEY === 'true') && keyValueStore.get('lent_key') === '1';

export const biometricKeys = isSimulated ? simulatedKeys : noKeys;
