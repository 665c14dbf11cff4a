import { keyValueStore } from '@/platform/store/keyValueStore';
import { publicKeyOf, signWith } from './biometricKeyPair';
import type { BiometricKeys } from './biometricKeys';

const error = 'Browsers have no biometric keys';
const refuse = () => Promise.reject(new Error(error));

/** A browser has no key that only its user's face or finger unlocks. */
const noKeys: BiometricKeys = {
  isSensorAvailable: async () => ({ available: false, error }),
  biometricKeysExist: async () => ({ keysExist: false }),
  createKeys: refuse,
  createSignature: refuse,
  deleteKeys: async () => ({ keysDeleted: false }),
  getBiometricKey: async () => '',
  saveBiometricKey: refuse,
};

const secretName = 'lent_key_secret';
const publicName = 'lent_key_public';

/** Plays a phone whose user always agrees. Its secret lies open, so no release has it. */
const lentKeys: BiometricKeys = {
  isLent: true,
  isSensorAvailable: async () => ({ available: true, biometryType: 'FaceID' }),
  biometricKeysExist: async () => ({ keysExist: keyValueStore.get(secretName) !== undefined }),
  createKeys: async () => {
    const secret = btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(32))));
    keyValueStore.set(secretName, secret);
    return { publicKey: await publicKeyOf(secret) };
  },
  createSignature: async ({ payload }) => {
    const secret = keyValueStore.get(secretName);
    return secret ? { success: true, signature: await signWith(secret, payload) } : { success: false };
  },
  deleteKeys: async () => {
    keyValueStore.remove(secretName);
    keyValueStore.remove(publicName);
    return { keysDeleted: true };
  },
  getBiometricKey: async () => keyValueStore.get(publicName) ?? '',
  saveBiometricKey: async (publicKey) => keyValueStore.set(publicName, publicKey),
};

/** Builds for developers and for journeys play a phone once this mark is set in the browser's store. */
const isLent =
  (__DEV__ || process.env.EXPO_PUBLIC_LENT_KEY === 'true') && keyValueStore.get('lent_key') === '1';

export const biometricKeys = isLent ? lentKeys : noKeys;
