/*
 * Checks how a phone's brand and system decide what protects its key, and how hooks create, sign
 * with and look up keys and load passkeys. Tests change the shared `Constants` object in place,
 * which works because `BiometryUtils` reads it on each call. Simulated keys take the place of
 * `getBiometrics`, and mocks answer for the account service. Both are set before a hook is
 * rendered, so its first read already sees them.
 */
import { createPublicKey, verify } from 'node:crypto';
import { act, renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useGenerateKey, useSignature } from '@/account/spare/deviceKeys';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';
import * as passkeys from '@/platform/proof/passkeyModule';
import { BiometryUtils } from './BiometryUtils';
import { deleteUnprotectedKey } from './deleteUnprotectedKey';
import { getKeysMd5 } from './getKeysMd5';
import { simulateBiometrics } from './simulateBiometricsForTests';
import { useBiometricBound } from './useBiometricBound';
import { usePasskeyList } from './usePasskeyList';
import { usePasskeySupported } from './usePasskeySupported';
import { useSupportBiometricAuthForTrelm } from './useSupportBiometricAuthForTrelm';
import { toSupportedBiometry } from './useSupportedBiometry';

/**
 * Copies of the real values, taken before a test changes them; `afterEach` writes them back into
 * the same object.
 */
const { isAndroid, isIos, brand, os_api } = Constants;
afterEach(() => {
  Object.assign(Constants, { isAndroid, isIos, brand, os_api });
  act(() => void dispatch(AccountAction.signOut));
});

const simulateAndroid = (name: string, level: number) =>
  Object.assign(Constants, { isAndroid: true, isIos: false, brand: name, os_api: level });
const simulateIPhone = () => Object.assign(Constants, { isAndroid: false, isIos: true });
const signIn = () => act(() => void dispatch(AccountAction.signIn, { userId: 'u1' }));

// What protects the device's key: its sensor ("safe") or only its passcode ("passcode"). On the list "special", only the on-chain
// wallet uses biometrics.
test.each([
  ['samsung', 29, 'special', ''],
  ['samsung', 30, 'safe', 'Fingerprint'],
  ['Xiaomi', 34, 'safe', 'Fingerprint'],
  ['other', 30, 'passcode', 'Phone passcode'],
  ['google', 27, 'none', ''],
])('%s with API level %i is on the list "%s"', (name, level, list, type) => {
  // Brand and level decide together: samsung counts as safe from 30 only, so 29 falls to
  // `special`, while 'Xiaomi' matches because brands are compared in lower case. An unlisted brand
  // at 30 needs `canUsePasscode` to get on the passcode list.
  simulateAndroid(name, level);
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(simulateBiometrics());
  // Spreading `false` adds nothing, so 'none' expects three times false; 'special' overrides just
  // its own entry. This also shows that the lists don't overlap.
  expect({
    safe: BiometryUtils.isDeviceInSafeList(),
    passcode: BiometryUtils.isDeviceInPasscodeList(),
    special: BiometryUtils.isSpecialSupportTrelm(),
  }).toEqual({ safe: false, passcode: false, special: false, ...(list !== 'none' && { [list]: true }) });
  expect(BiometryUtils.getTypeName($st)).toBe(type);
});

test('deletes the key of an earlier version only where nothing protects it', async () => {
  const keys = simulateBiometrics();
  // Without a usable passcode, an unlisted brand from API level 30 on has nothing to guard a key.
  // The copy keeps the functions of `keys`, so a deletion made through it shows in `keys` as well.
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue({ ...keys, canUsePasscode: false });
  await keys.createKeys({ useDeviceCredentialsOnly: true });
  simulateAndroid('samsung', 30);
  await deleteUnprotectedKey();
  expect(await keys.biometricKeysExist()).toEqual({ keysExist: true });
  simulateAndroid('other', 30);
  await deleteUnprotectedKey();
  expect(await keys.biometricKeysExist()).toEqual({ keysExist: false });
});

// `canEnable`: the sensor works, is locked for now, or can be set up by the user. On iPhones, only Face ID and Touch ID are
// supported.
test.each([
  [
    { available: true, biometryType: 'FaceID' },
    { isSupport: true, canEnable: true, isLocked: false },
  ],
  [
    { available: true, biometryType: 'Iris' },
    { isSupport: false, canEnable: true, isLocked: false },
  ],
  [
    { available: false, error: 'Code: Biometry is locked out.' },
    { isSupport: false, canEnable: true, isLocked: true },
  ],
  [
    { available: false, error: 'Passcode not set' },
    { isSupport: false, canEnable: true, isLocked: false },
  ],
  [
    { available: false, error: 'No sensor' },
    { isSupport: false, canEnable: false, isLocked: false },
  ],
])('reads the sensor check %o as %o', (check, biometry) => {
  simulateIPhone();
  expect(toSupportedBiometry(check)).toMatchObject(biometry);
});

test('creates a key once, signs verifiable payloads, and identifies the key by its digest', async () => {
  simulateIPhone();
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(simulateBiometrics());
  const first = renderHook(() => useGenerateKey());
  await waitFor(() => expect(first.result.current).not.toBe(''));
  const publicKey = first.result.current;
  const second = renderHook(() => useGenerateKey());

  // "Sign" and "No" are texts of the prompt.
  const { result, rerender } = renderHook(({ payload }) => useSignature('Sign', payload, 'No'), {
    initialProps: { payload: 'login|1' },
  });
  // Node needs the PEM lines around the bare base64 key. `getKeysMd5` hashes this same text.
  const pem = `-----BEGIN PUBLIC KEY-----\n${publicKey}\n-----END PUBLIC KEY-----`;
  // `null` lets Node choose the digest by the key's type. Reading `result.current` at each call
  // lets `waitFor` see later signatures; before the first one, the empty signature doesn't verify.
  const isSigned = (payload: string) =>
    verify(null, Buffer.from(payload), createPublicKey(pem), Buffer.from(result.current ?? '', 'base64'));
  await waitFor(() => expect(isSigned('login|1')).toBe(true));
  // Payloads are signed as UTF-8.
  rerender({ payload: 'login|€2' });
  // The signature of 'login|1' can't verify this payload, so the wait ends only with a new one.
  // '€' takes three bytes in UTF-8, so a signature over differently encoded text would fail here.
  await waitFor(() => expect(isSigned('login|€2')).toBe(true));
  // The second hook has found the existing key. It only returns a key that it has created itself.
  expect(second.result.current).toBe('');

  const hasBoundBiometrics = vi.spyOn(AccountManager.shared, 'hasBoundBiometrics');
  hasBoundBiometrics.mockResolvedValue({
    has_biometric_keys: { FaceId: true, TouchId: false, Passcode: false },
  });
  signIn();
  const boundState = renderHook(() => useBiometricBound(true));
  await waitFor(() => expect(boundState.result.current).toBe(true));
  // The account is asked about the digest, not the key itself, and once for the whole wait.
  expect(hasBoundBiometrics).toHaveBeenCalledExactlyOnceWith([getKeysMd5(publicKey)]);
  act(() => void dispatch(AccountAction.signOut));
  expect(boundState.result.current).toBeUndefined();
});

test('a device without a key is not bound, and sends no request', async () => {
  simulateAndroid('other', 31);
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(simulateBiometrics());
  const hasBoundBiometrics = vi.spyOn(AccountManager.shared, 'hasBoundBiometrics');
  signIn();
  const { result } = renderHook(() => useBiometricBound(true));
  await waitFor(() => expect(result.current).toBe(false));
  expect(hasBoundBiometrics).not.toHaveBeenCalled();
  // Empty input must not be hashed: the PEM lines alone would give a digest that looks like a real
  // key's.
  expect([getKeysMd5(''), getKeysMd5(undefined)]).toEqual(['', undefined]);
});

// Phones on the "passcode" list need no sensor.
test.each([
  ['other', 31, true],
  ['google', 31, false],
  ['google', 27, false],
])(
  'the on-chain wallet of a %s with API level %i and no sensor can confirm: %s',
  async (name, level, canConfirm) => {
    // 'other' at 31 can confirm through its passcode. 'google' at 31 relies on the sensor, which
    // is unavailable here, and at 27 it is on no list.
    simulateAndroid(name, level);
    const unavailableSensor = simulateBiometrics({ available: false, error: 'No sensor' });
    vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(unavailableSensor);
    const { result } = renderHook(() => useSupportBiometricAuthForTrelm(true));
    expect(result.current.isSupportLoading).toBe(true);
    await waitFor(() =>
      expect(result.current).toEqual({ isSupportTrelm: canConfirm, isSupportLoading: false }),
    );
  },
);

test('loads passkeys for signed-in users and on refresh, and keeps them after an error', async () => {
  const load = vi.spyOn(AccountService, 'getPasskeyList').mockReturnValue(of({ list: [{ name: 'first' }] }));
  const { result } = renderHook(() => usePasskeyList());
  expect(load).not.toHaveBeenCalled();
  signIn();
  await waitFor(() => expect(result.current.passkeyList).toEqual([{ name: 'first' }]));
  load.mockReturnValue(throwError(() => new Error('offline')));
  act(() => result.current.refresh());
  // Waiting for the second call matters: the old list would satisfy the last check even before the
  // reload.
  await waitFor(() => expect(load).toHaveBeenCalledTimes(2));
  expect(result.current.passkeyList).toEqual([{ name: 'first' }]);
});

test.each([true, false])(
  'Android supports passkeys only with Google Play services: %s',
  async (hasServices) => {
    simulateAndroid('google', 34);
    // Says yes in both cases, so the result depends on Google Play services alone.
    vi.spyOn(passkeys.Passkey, 'isSupported').mockReturnValue(true);
    const services = vi.spyOn(passkeys, 'isGooglePlayServicesAvailable').mockResolvedValue(hasServices);
    const { result } = renderHook(() => usePasskeySupported());
    // An empty async `act` lets the pending promises settle and the hook render their result.
    await act(async () => {});
    expect(services).toHaveBeenCalledOnce();
    expect(result.current).toBe(hasServices);
  },
);
