import { catchError, defer, map, type Observable } from 'rxjs';
import { isRecord } from '@/network/values';
import type { HMAccount } from '../client/HMAccount';
import { settleLost } from '../errors/lostAnswer';
import type { BiometricType } from '../verification/vocabulary/BiometricType';

/** A device on which the account is signed in. */
export interface SignedDevice {
  token_id: string;
  platform: string;
  client_id: string;
  device_id: string;
  hash: string;
  [further: string]: unknown;
}

type RevokeRequest =
  | { revoke_all: true }
  | Partial<
      Record<'token_id' | 'token_platform' | 'token_client_id' | 'token_device_id' | 'token_hash', string>
    >;

const listOf = (devices: unknown) => (Array.isArray(devices) ? (devices as SignedDevice[]) : []);

const readDevices = (reply: unknown) => {
  const { current_device, logged_device } = isRecord(reply) ? reply : {};
  return { current_device: listOf(current_device), logged_device: listOf(logged_device) };
};

const isSignedOut = async (hmAccount: HMAccount, request: RevokeRequest) => {
  // This device is signed out with all others, and asks for itself first: no list is told to it any more.
  if (!(await hmAccount.isSignedIn())) return true;
  if ('revoke_all' in request) return false;
  const { current_device, logged_device } = readDevices(await hmAccount.getSignedDevices());
  return [...current_device, ...logged_device].every(({ token_id }) => token_id !== request.token_id);
};

/** Where the account is signed in, and with which keys of this phone. */
export const createSignedDevices = (hmAccount: HMAccount) => ({
  getSignedDevices: () => defer(() => hmAccount.getSignedDevices()).pipe(map(readDevices)),
  revokeSignedDevice: (request: RevokeRequest): Observable<unknown> =>
    defer(() => hmAccount.revokeSignedDevice(request)).pipe(
      catchError((error: unknown) => settleLost(error, () => isSignedOut(hmAccount, request))),
    ),

  /** Which of the phone's keys the account knows, by the keys' digests. */
  hasBoundBiometrics: async (digests: string[]) =>
    (await hmAccount.getBoundBiometrics(digests)) as {
      has_biometric_keys?: { [Type in BiometricType]?: boolean };
    },
});
