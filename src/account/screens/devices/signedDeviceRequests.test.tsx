import { act, renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { readSignedDevice } from '@/account/signedIn/signedDevices';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { parseDeviceManagerError, revokeSignedDevice } from './signedDeviceRequests';
import { useSignedDevices } from './useSignedDevices';

const device = readSignedDevice({
  token_id: 't',
  platform: 'ios',
  client_id: 'c',
  device_id: 'd',
  hash: 'h',
});

test('identifies one device by its token, and all devices by `revoke_all`', () => {
  setDependenciesForTests('http://127.0.0.1');
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', 'http://127.0.0.1');
  const revoke = vi.spyOn(AccountManager.shared, 'revokeSignedDevice').mockReturnValue(of({}));
  revokeSignedDevice(device);
  revokeSignedDevice('all');
  expect(revoke.mock.calls.flat()).toEqual([
    { token_id: 't', token_platform: 'ios', token_client_id: 'c', token_device_id: 'd', token_hash: 'h' },
    { revoke_all: true },
  ]);
  vi.unstubAllEnvs();
});

test('reloads the list after an error', async () => {
  const deviceList = { current_device: [device], logged_device: [] };
  vi.spyOn(AccountManager.shared, 'getSignedDevices')
    .mockReturnValueOnce(throwError(() => new Error('offline')))
    .mockReturnValue(of(deviceList));
  const { result } = renderHook(() => useSignedDevices());
  await waitFor(() =>
    expect(result.current).toMatchObject({ loading: false, deviceList: { current_device: [] } }),
  );
  act(() => result.current.refresh());
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, deviceList }));
});

test.each([
  [undefined, 'Unknown error'],
  ['as it is', 'as it is'],
  [
    { code: -101503, message: 'no' },
    'This device could not be signed out. Please sign out in your account settings.',
  ],
  [{ code: -101501, message: 'no' }, 'The device could not be signed out, or is signed out already.'],
  [{ code: -101500 }, 'Your devices could not be loaded.'],
  [{ code: 7, message: 'full' }, 'full'],
])('shows %j as "%s"', (error, text) => {
  expect(parseDeviceManagerError(error, $st)).toBe(text);
});
