/*
 * Tests the passkey page and the link page inside a navigation stack. Apart from the withdrawal
 * test, the steps are plain objects from `stepOf`, whose mocked `verify` and `cancel` record how a
 * page answered. The withdrawal test runs a real session against the sandbox servers, and the
 * session itself opens the page through `requestVerifyData`. `renderStack` has to run before
 * `open`, which navigates through the shared container ref. The tests of the link page fake the
 * clock only in part, and the hook after each test puts the platform flag and the timers back.
 */
import { CommonActions, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { HMAccount } from '@/account/client/HMAccount';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import type { StepRequest } from '@/account/verification/StepRequest';
import { WithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { navigationContainerRef } from '@/base/route/navigation';
import { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
import { Constants } from '@/platform/build/constants';
import { httpClient } from '@/platform/connection/httpClient';
import { Passkey } from '@/platform/proof/passkeyModule';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoSignIn } from '../../../../sandbox/account/accounts';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { smallWithdrawal } from '../../../../sandbox/wallet/smallWithdrawal';
import HyperLinkPage from './link/HyperLinkPage';
import PasskeyAuthPage from './PasskeyAuthPage';

const Stack = createNativeStackNavigator();
const pages = { PasskeyAuthPage, HyperLinkPage };

/**
 * `main` comes first and is therefore the initial screen, so a page opened on top of it has
 * something to go back to.
 */
const renderStack = () =>
  render(
    <>
      <NavigationContainer ref={navigationContainerRef}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="main">{() => 'Home'}</Stack.Screen>
          <Stack.Screen name="PasskeyAuthPage" component={PasskeyAuthPage} />
          <Stack.Screen name="HyperLinkPage" component={HyperLinkPage} />
        </Stack.Navigator>
      </NavigationContainer>
      <StackCenterSheet />
    </>,
  );
/**
 * `act` applies the resulting React updates before it returns, so the tests can query the new page
 * right away.
 */
const open = (name: keyof typeof pages, params: object) =>
  act(() => navigationContainerRef.dispatch(CommonActions.navigate(name, params)));

const accounts = [{ account_type: 'email', account_value: 'de****@velkor.test' }];
/**
 * `step` is spread last and replaces whole fields: a test that passes `paramData: { nonce: 'n' }`
 * has no `accounts` in its step. Each call creates new mocks, so the calls of two steps in one
 * test are counted separately.
 */
const stepOf = (step: Partial<Omit<StepRequest, 'verify' | 'cancel'>>) => ({
  verifyTypes: [],
  paramData: { accounts },
  verify: vi.fn<StepRequest['verify']>(),
  cancel: vi.fn<StepRequest['cancel']>(),
  ...step,
});

const sandbox = accountServersForTests({
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
});

/**
 * Read while the module loads, before a test overwrites the flag, so that the hook below can
 * restore the real value.
 */
const { isIos } = Constants;
afterEach(() => {
  Constants.isIos = isIos;
  // Timers left faked would stop the intervals and the date of the next test.
  vi.useRealTimers();
});

test.each(['PasskeyAuthPage', 'HyperLinkPage'] as const)(
  'a closed %s that a browser opens again with its forward button has ended',
  async (name) => {
    const transaction = { txn_id: '1', usage: 'withdraw' as const };
    // Both calls of `open` get this same object, so the second one brings back the very step that
    // was ended by going back, not a new one.
    const params = { requestParams: stepOf({ verifyTypes: ['verify_passkey'], transaction }) };
    renderStack();
    open(name, params);
    expect(await screen.findByText('de****@velkor.test')).toBeTruthy();
    act(() => navigationContainerRef.goBack());
    open(name, params);
    expect(await screen.findByText('This confirmation has ended.')).toBeTruthy();
    // `queryByText` returns null if nothing is found, whereas `getByText` would throw.
    expect(screen.queryByText('de****@velkor.test')).toBeNull();
  },
);

test('a passkey answers the step once, and only real errors are shown, not cancelled prompts', async () => {
  const user = userEvent.setup();
  // The list is requested for the analytics of errors only.
  vi.spyOn(AccountService, 'getPasskeyList').mockReturnValue(of({ list: [] }));
  // The answers are used up in order, one for each press below: the first prompt is cancelled, the
  // second fails with a real error, and from the third on a credential is returned.
  const authenticate = vi.spyOn(Passkey, 'authenticate');
  authenticate.mockRejectedValueOnce({ error: 'UserCancelled' });
  authenticate.mockRejectedValueOnce({ error: 'NoCredentials' });
  authenticate.mockResolvedValue({
    id: 'a/b',
    rawId: 'a/b',
    response: { clientDataJSON: '', authenticatorData: '', signature: 's+' },
  });
  // `params` arrives as a JSON string inside `paramData`. The id `x+y=` and the extra field `more`
  // are chosen to show what the page changes before it calls the passkey module.
  const request = stepOf({ verifyTypes: ['verify_passkey'] });
  request.paramData = {
    ...request.paramData,
    params: JSON.stringify({
      challenge: 'c',
      allowCredentials: [{ id: 'x+y=', type: 'public-key', more: 1 }],
    }),
  } as typeof request.paramData;
  renderStack();
  open('PasskeyAuthPage', { requestParams: request });
  expect(await screen.findByText('de****@velkor.test')).toBeTruthy();
  const confirm = () => user.click(screen.getByRole('button', { name: 'Use passkey' }));

  await confirm();
  // Wait for the call first: without this, the check for a missing alert would pass before the
  // prompt had even been answered.
  await waitFor(() => expect(authenticate).toHaveBeenCalledOnce());
  expect(screen.queryByRole('alert')).toBeNull();
  await confirm();
  expect((await screen.findByRole('alert')).textContent).toMatch(/did not work/);
  await confirm();
  await waitFor(() => expect(request.verify).toHaveBeenCalledOnce());
  // Base64 is converted to Base64url: "-" and "_" instead of "+" and "/", and no "=" at the end. Unknown fields are left out.
  expect(authenticate).toHaveBeenLastCalledWith({
    challenge: 'c',
    credProps: true,
    allowCredentials: [{ id: 'x-y', type: 'public-key' }],
  });
  // `params` is Base64 of a JSON text, so it is decoded before the comparison. The ids and the
  // signature in it are converted as well: `a/b` becomes `a_b` and `s+` becomes `s-`.
  // `toMatchObject` accepts further fields.
  const { params } = request.verify.mock.lastCall?.[0] ?? {};
  expect(JSON.parse(Buffer.from(String(params), 'base64').toString())).toMatchObject({
    id: 'a_b',
    type: 'public-key',
    authenticatorAttachment: 'platform',
    response: { signature: 's-' },
  });
  // The page stays busy until the session continues.
  expect(screen.getByRole('button', { name: 'Use passkey' }).getAttribute('aria-busy')).toBe('true');
});

test('biometrics sign the step, and leaving the page cancels it', async () => {
  const user = userEvent.setup();
  // Set before the page is rendered. The answer expected below names `FaceId`.
  Constants.isIos = true;
  // The device id of the risk service, without which nothing is signed.
  keyValueStore.set('KEY_FPP_DID', 'visitor');
  // The page and the test share this one object, so a key created by the test further down is
  // found by the page at the next press.
  const keys = simulateBiometrics();
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  const request = stepOf({ verifyTypes: ['verify_FaceId'], paramData: { nonce: 'n' } });
  renderStack();
  open('PasskeyAuthPage', { requestParams: request });
  const confirm = () => user.click(screen.getByRole('button', { name: 'Confirm now' }));
  // The device has no key yet.
  await confirm();
  expect((await screen.findByRole('alert')).textContent).toMatch(/can't confirm now/);
  await keys.createKeys({ useDeviceCredentialsOnly: false });
  // The user cancels the device's prompt, which is no error.
  vi.spyOn(keys, 'createSignature').mockResolvedValueOnce({ success: false });
  // The alert of the first attempt has to disappear too, which shows that a new attempt clears the
  // old error.
  await confirm();
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());
  // The cancelled result was queued for one call only, so this press reaches the simulated signing
  // with the key created above.
  await confirm();
  // 64 bytes are 21 groups of three and one byte left over. That makes 22 groups of four
  // characters, 88 in all, of which the last two are padding: hence 86 characters and `==`.
  await waitFor(() =>
    expect(request.verify).toHaveBeenCalledWith({
      biometric_type: 'FaceId',
      // 64 bytes in Base64.
      biometric_signature: expect.stringMatching(/^.{86}==$/),
    }),
  );

  // A second step with its own mocks: cancelling it must not cancel the earlier one, which has
  // already been verified.
  const abandoned = stepOf({ verifyTypes: ['verify_passkey'] });
  open('PasskeyAuthPage', { requestParams: abandoned });
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  expect(abandoned.cancel).toHaveBeenCalledOnce();
  expect(request.cancel).not.toHaveBeenCalled();
});

/**
 * The async variant also lets promise callbacks run between the timers, and `act` applies the
 * state updates they cause.
 */
const advanceSeconds = (seconds: number) => act(async () => vi.advanceTimersByTimeAsync(seconds * 1000));
/** Advances the timers second by second, and waits for pending requests in between. */
const advanceUntil = async (isDone: () => boolean) => {
  // The spy still calls the real method. Its results are the promises of the requests, which the
  // loop waits for.
  const { mock } = vi.spyOn(httpClient, 'request');
  // There is no limit of its own here: if the condition never becomes true, only the time limit of
  // the test ends the loop.
  while (!isDone()) {
    await advanceSeconds(1);
    // `allSettled` also accepts failed requests, so one of them doesn't end the loop early.
    await act(async () => void (await Promise.allSettled(mock.results.map(({ value }) => value))));
    // A real pause of 10 ms, because `setTimeout` isn't among the faked functions. If it were
    // faked, this promise would never resolve, as nobody advances the clock meanwhile.
    await act(() => new Promise((resolve) => setTimeout(resolve, 10)));
  }
};

test('a withdrawal continues as soon as its link is opened', async () => {
  // Sets the verification steps of later transactions.
  await fetch(`${sandbox.origin}/sandbox/verification`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ steps: [['hyperlink']] }),
  });
  // Only intervals and the date are faked. `setTimeout` has to stay real for `advanceUntil`.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  renderStack();
  const onSuccess = vi.fn();
  // Opens the page as the session asks for it. The number of calls tells how often the session has
  // requested the step.
  const requestVerifyData = vi.fn(
    (requestParams: StepRequest) => void open('HyperLinkPage', { requestParams }),
  );
  new WithdrawSession({
    hmAccount: new HMAccount({ clientId: 'app', deviceId: 'phone', host: sandbox.origin }),
    calcEnvData: () => of(''),
    calcEnvSign: () => of(''),
    requestVerifyData: requestVerifyData,
    onSuccess,
  }).start(smallWithdrawal);
  // The session repeats the step until the link is opened.
  await advanceUntil(() => requestVerifyData.mock.calls.length > 1);
  // The first request opened the page and the second came while the link was still unopened, so
  // the page has to keep waiting through the repetition.
  expect(screen.getByText('Waiting for you to open the link')).toBeTruthy();
  expect(onSuccess).not.toHaveBeenCalled();

  const mails = await (await fetch(`${sandbox.origin}/sandbox/mails?to=${demoSignIn.account}`)).json();
  // `code` of these mails is the path of the link.
  await fetch(`${sandbox.origin}${mails[0].code}`);
  // The session notices the opened link only as its timers go on, so the clock has to be advanced
  // again.
  await advanceUntil(() => onSuccess.mock.calls.length > 0);
  expect(onSuccess).toHaveBeenCalledWith(expect.objectContaining({ amount: '20' }));
});

test('a link expires if nobody opens it, and `is_resend` is tracked per channel', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  const send = vi.spyOn(AccountService, 'sendHyperlink').mockReturnValue(of({ code_id: 'id' }));
  // The second account makes another channel available, to which the page can switch.
  const bothAccounts = [...accounts, { account_type: 'phone_number', account_value: '****4321' }];
  const transaction = { txn_id: 't', usage: 'withdraw', biz_params: { a: 1 }, device_info: 'd' } as const;
  const request = stepOf({ verifyTypes: ['hyperlink'], paramData: { accounts: bothAccounts }, transaction });
  renderStack();
  open('HyperLinkPage', { requestParams: request });
  const pressButton = (name: string) => act(async () => screen.getByRole('button', { name }).click());
  await pressButton('Send it by text message instead');
  // The text message has just been sent, so its waiting time starts at the full 60 seconds.
  expect(screen.getByRole('button', { name: 'Send a new link in 60 s' })).toHaveProperty('disabled', true);
  await advanceSeconds(60);
  await pressButton('Send a new link');
  // The fields of the transaction are expected unchanged in each request. Only `type` and
  // `is_resend` differ: the first text message isn't a resend, although an email went out before
  // it.
  const commonFields = { ...transaction, lang: 'en', device_name: 'web', biz_start_time: expect.any(Number) };
  // The page sends the first link when it opens.
  expect(send.mock.calls).toEqual([
    [{ ...commonFields, type: 'email', is_resend: false }],
    [{ ...commonFields, type: 'sms', is_resend: false }],
    [{ ...commonFields, type: 'sms', is_resend: true }],
  ]);
  // Five minutes are 300 seconds, so this is one second past the validity of the link sent last.
  await advanceSeconds(301);
  expect(await screen.findByText(/valid for 5 minutes/)).toBeTruthy();
  act(() => screen.getByText('OK').click());
  expect(screen.queryByText(/valid for 5 minutes/)).toBeNull();
  // Closing the message leaves the page open in its expired state. The step is cancelled only by
  // going back.
  expect(screen.getByText('The link has expired')).toBeTruthy();
  await pressButton('Back');
  expect(request.cancel).toHaveBeenCalledOnce();
});
