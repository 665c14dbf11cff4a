import { Platform } from 'react-native';
import { expect, test, vi } from 'vitest';
// The version for phones: without the extension, tests would load the one for browsers.
import { biometricKeys } from './biometricKeys.ts';

const phone = vi.hoisted(() => ({ kinds: [0], level: 0, hasHardware: true, isEnrolled: true }));
vi.mock('expo-crypto', () => ({}));
vi.mock('expo-secure-store', () => ({ WHEN_PASSCODE_SET_THIS_DEVICE_ONLY: 3 }));
vi.mock('expo-local-authentication', () => ({
  AuthenticationType: { FINGERPRINT: 1, FACIAL_RECOGNITION: 2 },
  SecurityLevel: { NONE: 0, SECRET: 1, BIOMETRIC_WEAK: 2, BIOMETRIC_STRONG: 3 },
  supportedAuthenticationTypesAsync: async () => phone.kinds,
  getEnrolledLevelAsync: async () => phone.level,
  hasHardwareAsync: async () => phone.hasHardware,
  isEnrolledAsync: async () => phone.isEnrolled,
}));

const [finger, face] = [1, 2];

test.each([
  // Platform, what is set up, types of sensors, `SecurityLevel`, whether a face or finger is enrolled, expected error.
  ['android', 'a finger', [finger], 3, true, undefined],
  ['android', 'a simple face, and no reader for fingers', [face], 2, true, 'BIOMETRIC_ERROR_NO_HARDWARE'],
  ['android', 'a simple face, and a reader', [finger, face], 2, true, 'BIOMETRIC_ERROR_NONE_ENROLLED'],
  ['android', 'a passcode', [finger], 1, false, 'BIOMETRIC_ERROR_NONE_ENROLLED'],
  ['ios', 'a face', [face], 3, true, undefined],
  ['ios', 'a face after too many wrong tries', [face], 1, true, 'Biometry is locked out'],
] as const)(
  'on %s, reports whether %s can guard a key',
  async (os, _guard, kinds, level, isEnrolled, error) => {
    vi.spyOn(Platform, 'OS', 'get').mockReturnValue(os);
    Object.assign(phone, { kinds, level, isEnrolled });
    // Makes no difference on phones: their keys can only be protected by biometrics, not by the passcode.
    const allowDeviceCredentials = true;
    const check = await biometricKeys.isSensorAvailable(allowDeviceCredentials);
    expect([check.available, check.error]).toEqual([error === undefined, error]);
  },
);
