/*
 * Checks how `revokeSignedDevice` settles a sign-out without a response when the session has ended
 * too, so that only the request can decide.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import type { HMAccount } from '@/account/client/HMAccount';
import { createSignedDevices } from './signedDevices';

const lostResponse = { code: -99900, message: 'no response' };

/** The response to the sign-out is lost, and this device is signed out afterwards. */
const signedOutAccount = {
  deviceId: 'this',
  revokeSignedDevice: () => Promise.reject(lostResponse),
  // With false, `isSignedOut` returns before it calls `getSignedDevices`, which this stub
  // therefore lacks.
  isSignedIn: () => Promise.resolve(false),
} as unknown as HMAccount;

test('does not report another device as signed out because this one is', async () => {
  const { revokeSignedDevice } = createSignedDevices(signedOutAccount);
  // 'other' differs from `deviceId`, so the outcome stays unknown and the same error object is
  // rethrown.
  await expect(firstValueFrom(revokeSignedDevice({ token_device_id: 'other' }))).rejects.toBe(lostResponse);
  expect(await firstValueFrom(revokeSignedDevice({ token_device_id: 'this' }))).toBe(true);
  expect(await firstValueFrom(revokeSignedDevice({ revoke_all: true }))).toBe(true);
});
