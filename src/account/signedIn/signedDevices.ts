import { catchError, defer, map, type Observable } from 'rxjs';
import type { HMAccount } from '@/account/client/HMAccount';
import { resolveLostResponse } from '@/account/errors/lostResponse';
import { readBoundKeyTypes } from '@/account/verification/StepRequest';
import { defineRecord, id, nested, requireList, text, texts, time } from '@/network/answer/fields';

/** A device on which the account is signed in. */
export const readSignedDevice = defineRecord({
  token_id: id(),
  client_id: id(),
  device_id: id(),
  hash: id(),
  platform: text(),
  ...texts('device_name', 'location', 'ip'),
  login_time: time(),
});
export type SignedDevice = ReturnType<typeof readSignedDevice>;

/** Signs out all devices, or the one with these ids. */
type RevokeRequest =
  | { revoke_all: true }
  | Partial<
      Record<'token_id' | 'token_platform' | 'token_client_id' | 'token_device_id' | 'token_hash', string>
    >;

/** `current_device` has only this device, `logged_device` all others. */
const readDevices = (response: unknown) => {
  const listOf = (name: string) => requireList(response, name).map(readSignedDevice);
  return { current_device: listOf('current_device'), logged_device: listOf('logged_device') };
};

const readBoundKeys = defineRecord({ has_biometric_keys: nested(readBoundKeyTypes) });

/** Whether a request to sign out devices has succeeded. Called if its response was lost. */
const isSignedOut = async (hmAccount: HMAccount, request: RevokeRequest) => {
  const includesThisDevice = 'revoke_all' in request || request.token_device_id === hmAccount.deviceId;
  // Once this device is signed out, it can't load the list of devices. If the request included this device, it has succeeded.
  // Otherwise, its outcome can't be checked, and it counts as failed.
  if (!(await hmAccount.isSignedIn())) return includesThisDevice;
  // Signing out all devices would have included this one.
  if ('revoke_all' in request) return false;
  const { current_device, logged_device } = readDevices(await hmAccount.getSignedDevices());
  return [...current_device, ...logged_device].every(({ token_id }) => token_id !== request.token_id);
};

/** Requests about devices and their biometric keys. */
export const createSignedDevices = (hmAccount: HMAccount) => ({
  getSignedDevices: () => defer(() => hmAccount.getSignedDevices()).pipe(map(readDevices)),
  revokeSignedDevice: (request: RevokeRequest): Observable<unknown> =>
    defer(() => hmAccount.revokeSignedDevice(request)).pipe(
      catchError((error: unknown) => resolveLostResponse(error, () => isSignedOut(hmAccount, request))),
    ),

  /** Which types of keys (`FaceId`, `TouchId`, `Passcode`) are bound to the account. `digests`: MD5 of this device's keys. */
  hasBoundBiometrics: async (digests: string[]) => readBoundKeys(await hmAccount.getBoundBiometrics(digests)),
});
