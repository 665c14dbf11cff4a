/*
 * Checks when the phone's lock is asked for, with a mocked authentication library that reads the
 * state set by each case.
 */
import { expect, test, vi } from 'vitest';
// The version for phones: without the extension, tests would load the one for browsers.
import { confirmWithScreenLock } from './screenLock.ts';

/**
 * Hoisted, as the mock's factory runs during the imports, before an ordinary constant would be
 * initialized.
 */
const phone = vi.hoisted(() => ({ level: 0, isUnlocked: false }));
vi.mock('expo-local-authentication', () => ({
  SecurityLevel: { NONE: 0 },
  getEnrolledLevelAsync: async () => phone.level,
  authenticateAsync: async () => ({ success: phone.isUnlocked }),
}));

// The first case expects true although `isUnlocked` is false, which proves that the prompt is
// skipped.
test.each([
  ['a phone without a lock', 0, false, true],
  ['a passcode that the user enters', 1, true, true],
  ['a passcode that the user cancels', 1, false, false],
])('%s', async (_, level, isUnlocked, expected) => {
  Object.assign(phone, { level, isUnlocked });
  expect(await confirmWithScreenLock('It is you')).toBe(expected);
});
