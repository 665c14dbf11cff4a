/*
 * Tests the device requests, the list hook, the devices page and the question asked after a change
 * of password. The methods of `AccountManager.shared` are replaced by spies that return ready
 * observables, so the code above them runs as it is. Most of the checks are on texts that users
 * see or on the requests that reach the spies.
 */
import { act, renderHook, screen, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { readSignedDevice } from '@/account/signedIn/signedDevices';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { showPasswordChanged } from './showPasswordChanged';
import { parseDeviceManagerError, revokeSignedDevice } from './signedDeviceRequests';
import SignedDevicesPage from './SignedDevicesPage';
import { signedDevices, useSignedDevices } from './useSignedDevices';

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
  // Each call has one argument, so `flat` turns the list of argument lists into a plain list of
  // requests, in call order.
  expect(revoke.mock.calls.flat()).toEqual([
    { token_id: 't', token_platform: 'ios', token_client_id: 'c', token_device_id: 'd', token_hash: 'h' },
    { revoke_all: true },
  ]);
  vi.unstubAllEnvs();
});

test('reloads the list after an error', async () => {
  const deviceList = { current_device: [device], logged_device: [] };
  // The first load fails and each later one succeeds.
  vi.spyOn(AccountManager.shared, 'getSignedDevices')
    .mockReturnValueOnce(throwError(() => new Error('offline')))
    .mockReturnValue(of(deviceList));
  const { result } = renderHook(() => useSignedDevices());
  // The list is empty from the start, so it is `loading: false` that shows the first load is over.
  await waitFor(() =>
    expect(result.current).toMatchObject({ loading: false, deviceList: { current_device: [] } }),
  );
  act(() => result.current.refresh());
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, deviceList }));
});

test('does not claim that there are no other devices if the list could not be reloaded', async () => {
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  // Only the current device is in the list, so the page may say at first that there are no others.
  const getDevices = vi
    .spyOn(AccountManager.shared, 'getSignedDevices')
    .mockReturnValue(of({ current_device: [device], logged_device: [] }));
  await openPageForTests({ main: () => 'Home', SignedDevicesPage }, 'SignedDevicesPage');
  expect(await screen.findByText($st('device_none'))).toBeTruthy();
  // From here on each load fails. The hook keeps the old list, with its empty `logged_device`, so
  // the page must look at the error too before it says that there are none.
  getDevices.mockReturnValue(throwError(() => ({ code: 1, message: 'no' })));
  await act(() => queries.refresh(signedDevices.key));
  expect(await screen.findByText($st('logged_device_get_list_error'))).toBeTruthy();
  expect(screen.queryByText($st('device_none'))).toBeNull();
});

test.each([
  ['all other devices by default, even if one fails', false, ['lost', 'thief']],
  ['none if the user wants that', true, []],
])('after a change of the password, signs out %s', async (_, isUnchecked, expectedIds) => {
  const others = ['lost', 'thief'].map((token_id) => ({ ...device, token_id }));
  vi.spyOn(AccountManager.shared, 'getSignedDevices').mockReturnValue(
    of({ current_device: [device], logged_device: others }),
  );
  // The reset also clears recorded calls, so those read below belong to this row alone. The
  // request for "lost" fails and the one for "thief" succeeds; both are expected, as one failure
  // must not hold back the rest.
  const revoke = vi
    .spyOn(AccountManager.shared, 'revokeSignedDevice')
    .mockReset()
    .mockReturnValueOnce(throwError(() => ({ code: -101501 })))
    .mockReturnValue(of({}));
  const user = await openPageForTests({ main: () => 'Home' }, 'main');
  // Without a cached list, `showPasswordChanged` can't rule out other devices and opens the
  // dialog. A cached list with no others would give just a toast.
  await queries.drop(signedDevices.key);
  act(showPasswordChanged);
  // Doesn't wait for the list of devices.
  expect(screen.getByText($st('change_password_done'))).toBeTruthy();
  if (isUnchecked) await user.click(screen.getByRole('checkbox'));
  await user.click(screen.getByRole('button', { name: 'Done' }));
  await waitFor(() => expect(screen.queryByRole('checkbox')).toBeNull());
  // A request with `revoke_all` would appear here as `false` and fail the comparison, so this also
  // proves that devices are signed out one by one.
  expect(revoke.mock.calls.map(([request]) => 'token_id' in request && request.token_id)).toEqual(
    expectedIds,
  );
});

// Known codes win over the server's message: -101500 to -101503 ignore "no", while the unknown
// code 7 shows its own "full".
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
