/*
 * Tests creating, using and managing passkeys, from the conversion of credentials up to the pages.
 * The platform's passkey module and the account service are replaced by spies, while the pages run
 * in a real navigation container. The first tests call the functions directly. The later ones open
 * a page, press its buttons by their visible names, and check either the answer given to the
 * step's request or the text on the screen.
 */
import { CommonActions } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { authenticate } from '@/account/screens/passkey/credential/authenticate';
import { registerPasskey } from '@/account/screens/passkey/credential/registerPasskey';
import PasskeyAuthPage from '@/account/screens/passkey/PasskeyAuthPage';
import PasskeyBindingGuide from '@/account/screens/passkey/PasskeyBindingGuide';
import { AccountAction } from '@/account/state/accountInfo';
import type { StepRequest } from '@/account/verification/StepRequest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import * as reports from '@/network/report/crashReport';
import { Constants } from '@/platform/build/constants';
import { Passkey } from '@/platform/proof/passkeyModule';
import PasskeyManagePage from './PasskeyManagePage';
import { getDisplayTag } from './PasskeyName';

/**
 * Remembers the platform flags, as a test overwrites one of them on the shared object.
 */
const { isAndroid, isIos } = Constants;
beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  vi.spyOn(reports, 'customReport').mockReturnValue();
  vi.spyOn(reports.sentryOnlineLogger, 'error').mockReturnValue();
  // By default the account has no passkeys. Tests that need another answer replace this one,
  // before opening the page or before a reload.
  vi.spyOn(AccountService, 'getPasskeyList').mockReturnValue(of({ list: [] }));
});
afterEach(() => {
  // Without this, later tests would run as on Android.
  Object.assign(Constants, { isAndroid, isIos });
  dispatch(AccountAction.signOut);
});

/**
 * The ids and data contain "+", "/" and "=", which base64url replaces or leaves out. So "a+b/c="
 * has to become "a-b_c", and "x==" has to become "x".
 */
const newCredential = {
  id: 'a+b/c=',
  rawId: 'r',
  response: { clientDataJSON: 'x==', attestationObject: 'y' },
};
const options = {
  challenge: 'c',
  authenticatorSelection: { userVerification: 'required', residentKey: 'preferred' },
  // -8 is Ed25519.
  pubKeyCredParams: [{ type: 'public-key', alg: -8 }],
  excludeCredentials: [{ id: 'known', type: 'public-key' }],
};
/**
 * Both functions under test return their result as base64 of a JSON text.
 */
const decode = (params: string) => Buffer.from(params, 'base64').toString();

test("uses algorithms of password managers on Android, and the server's options elsewhere", async () => {
  const register = vi.spyOn(Passkey, 'register').mockResolvedValue(newCredential);
  const params = await registerPasskey(JSON.stringify(options));
  // Here the options reach the platform unchanged, including the algorithm -8 and the excluded
  // credential.
  expect(register).toHaveBeenLastCalledWith(options);
  expect(JSON.parse(decode(params))).toEqual({
    id: 'a-b_c',
    rawId: 'r',
    type: 'public-key',
    response: { clientDataJSON: 'x', attestationObject: 'y' },
  });

  // On Android, the same options are expected to change in three ways: other algorithms, a
  // resident key that is required instead of preferred, and no excluded credentials.
  Constants.isAndroid = true;
  await registerPasskey(JSON.stringify(options));
  expect(register).toHaveBeenLastCalledWith({
    challenge: 'c',
    authenticatorSelection: {
      userVerification: 'required',
      requireResidentKey: true,
      residentKey: 'required',
    },
    // -7 is ES256, -257 is RS256.
    pubKeyCredParams: [
      { type: 'public-key', alg: -7 },
      { type: 'public-key', alg: -257 },
    ],
    excludeCredentials: [],
  });
});

test('authenticates with an existing passkey, and marks, logs and rethrows errors', async () => {
  const authenticateMock = vi.spyOn(Passkey, 'authenticate');
  const response = { clientDataJSON: '', authenticatorData: '', signature: '' };
  // The type "own" must not reach the server. The test expects "public-key" in its place, and the
  // two fields that are missing here to be filled in.
  authenticateMock.mockResolvedValueOnce({ id: 'a', rawId: 'a', type: 'own', response });
  expect(JSON.parse(decode(await firstValueFrom(authenticate({ challenge: 'c' }))))).toMatchObject({
    type: 'public-key',
    authenticatorAttachment: 'platform',
    clientExtensionResults: {},
  });

  const error = { error: 'NoCredentials', message: 'none' };
  authenticateMock.mockRejectedValueOnce(error);
  // The mark is added to the platform's own fields, so the code that handles the error can still
  // read `error` and `message`.
  await expect(firstValueFrom(authenticate({}))).rejects.toEqual({ ...error, passkeyError: true });
  const log = vi.mocked(reports.sentryOnlineLogger.error);
  expect(log).toHaveBeenCalledExactlyOnceWith('Passkey authenticate error in BindingGuidePage', { error });

  // Options that can't be converted to JSON are rejected without a log entry.
  const circle: { self?: unknown } = {};
  // An object that contains itself makes `JSON.stringify` throw a TypeError.
  circle.self = circle;
  await expect(firstValueFrom(authenticate(circle))).rejects.toMatch(/^PasskeyParams parse error: TypeError/);
  // The single entry is that of the rejection above.
  expect(log).toHaveBeenCalledOnce();
});

// The first row has the id of this device, but is no device key, so the id must not matter.
test.each([
  [false, Constants.deviceId, 'passkey_type_cross_device'],
  [true, Constants.deviceId, 'passkey_type_device_related'],
  [true, 'another', 'passkey_type_specific_device'],
] as const)('a key (device key: %s) of the device %s has the tag "%s"', (is_biometric, device_id, tag) =>
  expect(getDisplayTag({ is_biometric, device_id }, $st)).toBe($st(tag)),
);

const Home = () => 'Home';
const SignInForm = () => 'Sign-in form';
const pages = {
  main: Home,
  SignInV1: SignInForm,
  PasskeyAuthPage,
  PasskeyBindingGuide,
  PasskeyManagePage,
};
const open = (name: keyof typeof pages, params?: object) => openPageForTests(pages, name, params);
/**
 * Creates new spies each time, so that calls for one request aren't counted for another. Fields in
 * `step` replace the defaults.
 */
const requestOf = (step: Partial<StepRequest> = {}) => ({
  verifyTypes: ['bind_passkey'] as StepRequest['verifyTypes'],
  paramData: { params: JSON.stringify(options) },
  verify: vi.fn<StepRequest['verify']>(),
  cancel: vi.fn<StepRequest['cancel']>(),
  ...step,
});
const button = (name: string) => screen.getByRole('button', { name });

// The three results are used up in order, one for each press of "Continue": cancelled, failed,
// created.
test('shows why creating a passkey failed, and sends the new one once', async () => {
  const register = vi.spyOn(Passkey, 'register');
  register.mockRejectedValueOnce({ error: 'UserCancelled' });
  register.mockRejectedValueOnce({ error: 'Other' });
  register.mockResolvedValue(newCredential);
  // -4: the server has rejected an earlier attempt, as it came too soon.
  const requestParams = requestOf({ verify_failed: { code: -4, message: '' } });
  const user = await open('PasskeyBindingGuide', { requestParams });
  expect(screen.getByRole('alert').textContent).toMatch(/wait a minute/);
  await user.click(button('Continue'));
  // The user cancelled this attempt, which isn't shown as an error.
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
  // The missing alert doesn't prove that the attempt is over, since it may disappear at the start.
  // The button must stop being busy before it is pressed again.
  await waitFor(() => expect(button('Continue').getAttribute('aria-busy')).not.toBe('true'));
  await user.click(button('Continue'));
  expect((await screen.findByRole('alert')).textContent).toMatch(/did not work/);
  await user.click(button('Continue'));
  // Of the three attempts, just the successful one may answer the request.
  await waitFor(() =>
    expect(requestParams.verify).toHaveBeenCalledExactlyOnceWith({ params: expect.any(String) }),
  );
  // Cancelling the system's dialog must not cancel the whole step.
  expect(requestParams.cancel).not.toHaveBeenCalled();
});

test('a sign-in can continue without a passkey, or with another method', async () => {
  const firstRequest = requestOf();
  const user = await open('PasskeyBindingGuide', { requestParams: firstRequest });
  await user.click(button('Next time'));
  // An empty answer continues the sign-in without creating a passkey.
  expect(firstRequest.verify).toHaveBeenCalledExactlyOnceWith({ params: '' });

  // The first request has been answered, so the other way out needs a new one. Its own spies show
  // that it is cancelled and not answered.
  const secondRequest = requestOf();
  await act(async () =>
    navigationContainerRef.dispatch(
      CommonActions.navigate('PasskeyBindingGuide', { requestParams: secondRequest }),
    ),
  );
  await user.click(button('Sign in in another way'));
  expect(await screen.findByText('Sign-in form')).toBeTruthy();
  expect(secondRequest.cancel).toHaveBeenCalledOnce();
  expect(secondRequest.verify).not.toHaveBeenCalled();
});

test('lists passkeys with their details, and shows an expired step as such', async () => {
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  // The time has a space instead of "T" and no time zone, which the page has to accept.
  const key = { credential_id: '1', name: 'Office', is_biometric: false, create_time: '2026-01-02 03:04:05' };
  // Damaged entries must not break the page.
  vi.mocked(AccountService.getPasskeyList).mockReturnValue(of({ list: [key, 'damaged', {}] }));
  const user = await open('PasskeyManagePage');
  await user.click(await screen.findByText('Office'));
  expect(await screen.findByRole('button', { name: 'Rename' })).toBeTruthy();
  // This asks for confirmation first. The test doesn't confirm, so it deletes nothing.
  await user.click(button('Delete'));
  expect(await screen.findByText('Delete it for good?')).toBeTruthy();
  // A step without its request has expired.
  await act(async () => navigationContainerRef.dispatch(CommonActions.navigate('PasskeyBindingGuide')));
  expect(screen.getByText(/has ended/)).toBeTruthy();
});

test('a change that requires a lost passkey can be verified in another way', async () => {
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  // Without support, the page has no button for adding a passkey.
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  // The verification has a single step, which accepts nothing but a passkey. Both transactions get
  // this same answer, so the test compares what was requested: first no `ext`, then "other".
  const verify_items = [{ step: 0, items: [{ verify_type: 'passkey' }] }];
  const openTransaction = vi
    .spyOn(AccountService, 'generatePasskeyMfaParams')
    .mockReturnValue(of({ txn_id: 'txn', verify_items }));
  const user = await open('PasskeyManagePage');
  await user.click(await screen.findByRole('button', { name: 'Add a passkey' }));
  await user.click(await screen.findByRole('button', { name: 'Confirm in another way' }));
  // "other" requests a verification without passkeys.
  await waitFor(() =>
    expect(openTransaction.mock.calls.map(([{ ext }]) => ext)).toEqual([undefined, 'other']),
  );
});

test('an earlier empty list does not hide that loading has failed', async () => {
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  await open('PasskeyManagePage');
  expect(await screen.findByText($st('passkey_list_empty'))).toBeTruthy();
  // Replaced after the first load has succeeded, so the page still holds the empty list when the
  // reload fails.
  vi.mocked(AccountService.getPasskeyList).mockReturnValue(throwError(() => ({ code: 1, message: 'no' })));
  await act(() => queries.refresh(['passkeys']));
  expect(await screen.findByText($st('list_load_failed_empty'))).toBeTruthy();
  // With an empty list and an error, the page must offer a retry and not claim that there are no
  // passkeys.
  expect(screen.queryByText($st('passkey_list_empty'))).toBeNull();
});
