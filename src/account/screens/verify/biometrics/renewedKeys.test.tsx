/*
 * Tests signing in with a device key or passkey, and the fallback to a password or code, by
 * operating the real pages against a sandbox server. Helpers bind a key or passkey through direct
 * requests, so no page for binding is involved. Simulated biometrics and spies on the passkey
 * module stand in for the device. Each test then opens the sign-in form, presses what a user would
 * press, and checks which step or account data appears.
 */
import { createRequire } from 'node:module';
import { act, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import BiometricsAuthFailPage from '@/account/screens/biometrics/BiometricsAuthFailPage';
import { ensureDeviceKey } from '@/account/screens/biometrics/deviceKey';
import * as kycGuide from '@/account/screens/guides/showKYCLevelGuide';
import PasskeyAuthPage from '@/account/screens/passkey/PasskeyAuthPage';
import SignPageWrapper from '@/account/screens/sign/SignPageWrapper';
import TwoStepVerifyPage from '@/account/screens/verify/TwoStepVerifyPage';
import { accountDependency } from '@/account/signedIn/accountDependency';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack } from '@/base/route/navigation';
import { Constants } from '@/platform/build/constants';
import { Passkey } from '@/platform/proof/passkeyModule';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoSignIn } from '../../../../../sandbox/account/accounts';
import { demoAccount } from '../../../../../sandbox/core/demoAccount';

// The browser bundle finds no random source in Node.
vi.mock('node-forge', () => ({ default: createRequire(import.meta.url)('node-forge') }));

const Home = () => 'Home';
const { isAndroid, isIos, brand, os_api } = Constants;

const sandbox = accountServersForTests(accountDependency);
// The first test overwrites the shared `Constants`, so the values saved above are put back.
// Otherwise later tests would run as the previous phone.
afterEach(() => void Object.assign(Constants, { isAndroid, isIos, brand, os_api }));

const post = async (path: string, body: object) => {
  const response = await fetch(sandbox.origin + path, {
    method: 'POST',
    headers: { authorization: `Bearer ${demoAccount.awsToken}`, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  return (await response.json()).data;
};

/** Starts to bind a key or passkey to the account, and returns the first step. */
const startBinding = async (usage: string, path: string, key?: object) => {
  // The binding then needs no codes. Sign-ins still do.
  await post('/sandbox/verification', { steps: [] });
  const transactionData = { usage, biz_params: {}, ext: '', bzdata: 'device data' };
  // Binding takes three requests: this one yields the `txn_id`, the next exchanges it for a
  // `session_id`, and the caller sends that to the same path with its proof.
  const { txn_id } = await post(`/walletApiHost/generate_mfa_params/?ts=${Date.now()}`, transactionData);
  return post(path, { txn_id, ...key });
};
const bindKey = async (publicKey: string) => {
  const path = '/accountServiceHost/account/bind_biometric_keys';
  const key = { biometric_type: 'TouchId', biometric_key_md5: getKeysMd5(publicKey), data: publicKey };
  const { session_id } = await startBinding('bind_biometric_keys', path, key);
  // The signature is a fixed text, not made with the key, so `createSignature` isn't needed for
  // binding.
  await post(path, { session_id, biometric_signature: 'signed' });
};

/** The result of a passkey for these WebAuthn options. */
const respondTo = (type: string, { challenge }: Record<string, unknown>) => {
  // WebAuthn passes client data as base64url-encoded JSON. It repeats the challenge from the
  // options, by which a server matches a response to its request.
  const clientDataJSON = Buffer.from(JSON.stringify({ type, challenge })).toString('base64url');
  return { id: 'a', rawId: 'a', response: { clientDataJSON, authenticatorData: '', signature: '' } };
};
const bindPasskey = async () => {
  const path = '/accountServiceHost/account/bind_passkey';
  const { session_id, data } = await startBinding('passkey_registration', path);
  const credential = respondTo('webauthn.create', JSON.parse(data.params));
  await post(path, { session_id, params: Buffer.from(JSON.stringify(credential)).toString('base64') });
};

/**
 * The names must match those the code navigates to: `failedCallback` opens `BiometricsAuthFail`
 * for a failed sign-in, even on devices that use a passcode.
 */
const pages = {
  main: Home,
  SignInV1: SignPageWrapper,
  TwoStepVerify: TwoStepVerifyPage,
  PasskeyAuthPage,
  BiometricsAuthFail: BiometricsAuthFailPage,
};
/**
 * Fills in only the account, as not every test enters a password.
 */
const openForm = async () => {
  await AccountManager.shared.initAccountInfo();
  const user = await openPageForTests(pages, 'SignInV1');
  await user.type(await screen.findByRole('textbox', { name: 'E-mail address' }), demoSignIn.account);
  return user;
};
/**
 * A function, because the field exists only once the form is open. The selector skips other
 * elements with the same label.
 */
const password = () => screen.getByLabelText('Password', { selector: 'input' });

const android = { isAndroid: true, isIos: false, brand: 'google', os_api: 34 } as const;
const iPhone = { isAndroid: false, isIos: true };
/**
 * Contains one of the texts that `isKeyInvalidated` looks for, unlike "No sensor" below.
 */
const renewed = new Error('Key permanently invalidated');

// The last column is the button that leads on to the code: an invalidated key brings a notice to
// acknowledge, another error a page that offers other ways.
test.each([
  ['an Android phone', 'new fingerprints', android, renewed, 'Got it'],
  ['an iPhone', 'a new face', iPhone, renewed, 'Got it'],
  ['an iPhone', 'a broken sensor', iPhone, new Error('No sensor'), 'Confirm in another way'],
])('users of %s with %s can sign in with a code', async (_phone, _reason, constants, error, answer) => {
  Object.assign(Constants, constants);
  // The device id of the risk service, without which nothing is signed.
  keyValueStore.set('KEY_FPP_DID', 'fingerprint');
  const keys = simulateBiometrics();
  // Each call returns the same `keys`, so the check at the end sees whether the sign-in has
  // deleted the key.
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  await bindKey(await ensureDeviceKey());
  // Signing fails only from here on, when the server already knows the key.
  const sign = vi.spyOn(keys, 'createSignature').mockRejectedValue(error);

  const user = await openForm();
  await user.type(password(), `${demoSignIn.password}{Enter}`);
  await user.click(await screen.findByRole('button', { name: answer }));
  expect(await screen.findByRole('textbox', { name: 'E-mail code' })).toBeTruthy();
  // The sign-in moves on to the code without trying the key again.
  expect(sign).toHaveBeenCalledOnce();
  // Only an invalidated key is deleted: `false` is expected for `renewed`, `true` for the broken
  // sensor.
  expect((await keys.biometricKeysExist()).keysExist).toBe(error !== renewed);
});

/** Opens the sign-in form on a device with a passkey. */
const openFormWithPasskey = async () => {
  vi.spyOn(kycGuide, 'showKYCLevelGuide').mockReturnValue();
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  // Echoes the challenge of whichever options it gets, so repeated attempts each have a matching
  // response.
  vi.spyOn(Passkey, 'authenticate').mockImplementation(async (options) => respondTo('webauthn.get', options));
  const user = await openForm();
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  return { user, press };
};

// `bindPasskey` isn't called here, so the server has no passkey to ask for.
test('asks for the password if the account has no passkey', async () => {
  const { press } = await openFormWithPasskey();
  await press('Sign in with a passkey');
  expect((await screen.findByRole('alert')).textContent).toBe('Enter your password');
  expect(document.activeElement).toBe(password());
});

test('users with a passkey can sign in with it, or with their password and a code', async () => {
  const { user, press } = await openFormWithPasskey();
  await bindPasskey();
  await user.type(password(), demoSignIn.password);
  await press('Sign in with a passkey');
  await press('Confirm in another way');
  expect(await screen.findByRole('textbox', { name: 'E-mail code' })).toBeTruthy();

  // Leaves the code step for the form, which is still open below. `act` lets React apply the
  // navigation before the next press, as `goBack` is called outside of `user`.
  act(goBack);
  await press('Sign in with a passkey');
  await press('Use passkey');
  // Polled, as the account data arrives some time after the press. The nickname shows that the
  // sign-in is complete.
  await waitFor(() => expect(accountInfo.read().nickname).toBe('Demo'));
});
