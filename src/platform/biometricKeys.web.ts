import type { BiometricKeys } from './biometricKeys';

const error = 'Browsers have no biometric keys';
const refuse = () => Promise.reject(new Error(error));

/** A browser has no key that only its user's face or finger unlocks. */
export const biometricKeys: BiometricKeys = {
  isSensorAvailable: async () => ({ available: false, error }),
  biometricKeysExist: async () => ({ keysExist: false }),
  createKeys: refuse,
  createSignature: refuse,
  deleteKeys: async () => ({ keysDeleted: false }),
  getBiometricKey: async () => '',
  saveBiometricKey: refuse,
};
