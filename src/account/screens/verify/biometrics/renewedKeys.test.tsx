import { createRequire } from 'node:module';
import { screen } from '@testing-library/react';
import { afterAll, expect, test, vi } from 'vitest';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import { ensureDeviceKey } from '@/account/screens/biometrics/deviceKey';
import SignPageWrapper from '@/account/screens/sign/SignPageWrapper';
import TwoStepVerifyPage from '@/account/screens/verify/TwoStepVerifyPage';
import { accountDependency } from '@/account/signedIn/accountDependency';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { Constants } from '@/platform/build/constants';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoSignIn } from '../../../../../sandbox/account/accounts';
import { demoAccount } from '../../../../../sandbox/core/demoAccount';

// The browser bundle finds no random source in Node.
vi.mock('node-forge', () => ({ default: createRequire(import.meta.url)('node-forge') }));

const Home = () => 'Home';
const { isAndroid, brand, os_api } = Constants;

const sandbox = accountServersForTests(accountDependency);
afterAll(() => void Object.assign(Constants, { isAndroid, brand, os_api }));

const post = async (path: string, body: object) => {
  const response = await fetch(sandbox.origin + path, {
    method: 'POST',
    headers: { authorization: `Bearer ${demoAccount.awsToken}`, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  return (await response.json()).data;
};

/** Binds the key to the account. */
const bindKey = async (publicKey: string) => {
  // Transactions, such as this binding, need no codes then. The sign-in isn't one, and still asks for them.
  await post('/sandbox/verification', { steps: [] });
  const transactionData = { usage: 'bind_biometric_keys', biz_params: {}, ext: '', bzdata: 'device data' };
  const { txn_id } = await post(`/walletApiHost/generate_mfa_params/?ts=${Date.now()}`, transactionData);
  const path = '/accountServiceHost/account/bind_biometric_keys';
  const key = { biometric_type: 'TouchId', biometric_key_md5: getKeysMd5(publicKey), data: publicKey };
  // The first request starts the binding, the second one completes it with a signature of the key.
  const { session_id } = await post(path, { txn_id, ...key });
  await post(path, { session_id, biometric_signature: 'signed' });
};

test('users whose fingerprints have changed can sign in with a code from the same form', async () => {
  // On Android, only some brands and versions can protect keys by fingerprint.
  Object.assign(Constants, { isAndroid: true, brand: 'google', os_api: 34 });
  // The device id of the risk service, without which nothing is signed.
  keyValueStore.set('KEY_FPP_DID', 'fingerprint');
  const keys = simulateBiometrics();
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  await AccountManager.shared.initAccountInfo();
  await bindKey(await ensureDeviceKey());
  const sign = vi.spyOn(keys, 'createSignature').mockRejectedValue(new Error('Key permanently invalidated'));

  const pages = { main: Home, SignInV1: SignPageWrapper, TwoStepVerify: TwoStepVerifyPage };
  const user = await openPageForTests(pages, 'SignInV1');
  await user.type(await screen.findByRole('textbox', { name: 'E-mail address' }), demoSignIn.account);
  const password = screen.getByLabelText('Password', { selector: 'input' });
  await user.type(password, `${demoSignIn.password}{Enter}`);
  // Closes the notice that the fingerprints have changed.
  await user.click(await screen.findByRole('button', { name: 'Got it' }));
  expect(sign).toHaveBeenCalledOnce();

  await user.click(await screen.findByRole('button', { name: 'Sign in' }));
  expect(await screen.findByRole('textbox', { name: 'E-mail code' })).toBeTruthy();
});
