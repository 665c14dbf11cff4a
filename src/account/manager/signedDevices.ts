import { defer, map, type Observable } from 'rxjs';
import { isRecord } from '@/network/values';
import type { HMAccount } from '../client/HMAccount';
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

/** Where the account is signed in, and with which keys of this phone. */
export const createSignedDevices = (hmAccount: HMAccount) => ({
  getSignedDevices: (): Observable<{ current_device: SignedDevice[]; logged_device: SignedDevice[] }> =>
    defer(() => hmAccount.getSignedDevices()).pipe(
      map((reply) => {
        const { current_device, logged_device } = isRecord(reply) ? reply : {};
        return { current_device: listOf(current_device), logged_device: listOf(logged_device) };
      }),
    ),
  revokeSignedDevice: (request: RevokeRequest) => defer(() => hmAccount.revokeSignedDevice(request)),

  /** Which of the phone's keys the account knows, by the keys' digests. */
  hasBoundBiometrics: async (digests: string[]) =>
    (await hmAccount.getBoundBiometrics(digests)) as {
      has_biometric_keys?: { [Type in BiometricType]?: boolean };
    },
});
