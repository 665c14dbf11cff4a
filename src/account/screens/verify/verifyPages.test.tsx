/*
 * Runs the verification pages in a real navigator and checks what the user sees, which routes
 * remain, and which callbacks are called. Tests reach a page in one of two ways. Some start a
 * session with `createParams`, whose requests go to the sandbox's account servers. Others open a
 * page directly with handmade `requestParams`, usually with `Network.post` replaced, to control
 * when and how a response arrives. Leaving a page normally cancels its step, so many tests end by
 * checking both the route and the number of `cancel` or `onCancel` calls.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, Subject, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { answerAsUser, signInAsDemo } from '@/account/client/answerAsUserForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import PasskeyAuthPage from '@/account/screens/passkey/PasskeyAuthPage';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { SignInSession, SignUpSession } from '@/account/verification/accountSessions';
import { closeStepPage, openStepPage } from '@/account/verification/pages/stepPages';
import type { SessionParams } from '@/account/verification/SessionParams';
import { WithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { appSheet } from '@/component/sheet/appSheet';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { Network } from '@/network/request/Network';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoSignIn } from '../../../../sandbox/account/accounts';
import { authenticatorCode } from '../../../../sandbox/account/authenticator';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { smallWithdrawal } from '../../../../sandbox/wallet/smallWithdrawal';
import MultiVerifyCodesPage from './MultiVerifyCodesPage';
import { withCodePage } from './session/codePage';
import TwoStepVerifyPage from './TwoStepVerifyPage';

const Stack = createNativeStackNavigator();

/**
 * The servers receive the tokens of the demo account, so a test can start a withdrawal without
 * signing in first.
 */
const sandbox = accountServersForTests({
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
});
// `navigate` and `goBack` work outside of components by means of `navigationContainerRef`, so the
// container has to be mounted before a test calls them. The names have to match those that the
// tested code navigates to. `main` comes first, which makes it the initial route that remains when
// all other pages are closed.
beforeEach(() => {
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="main">{() => 'Home'}</Stack.Screen>
        <Stack.Screen name="TwoStepVerify" component={TwoStepVerifyPage} />
        <Stack.Screen name="MultiVerifyCodesPage" component={MultiVerifyCodesPage} />
        <Stack.Screen name="PasskeyAuthPage" component={PasskeyAuthPage} />
        <Stack.Screen name="SignInV1">{() => 'Sign-in form'}</Stack.Screen>
        <Stack.Screen name="BiometricsAuthFail">{() => 'Not recognised'}</Stack.Screen>
      </Stack.Navigator>
      <OverlayHost />
    </NavigationContainer>,
  );
});

/**
 * Each call creates a new client and new mocks, so the call counts of one session don't mix with
 * those of another in the same test.
 */
const createParams = (): SessionParams => ({
  hmAccount: new HMAccount({
    clientId: 'app',
    deviceId: 'phone',
    host: `${sandbox.origin}/accountServiceHost`,
  }),
  lang: 'en',
  // `of` emits synchronously, so the session doesn't have to wait for these two values.
  calcEnvData: () => of('risk'),
  calcEnvSign: () => of('signature'),
  // Answers immediately, so a sign-in continues to its code without a password form.
  requestPassword: (answer) => answer(demoSignIn.password),
  onSuccess: vi.fn(),
  onError: vi.fn(),
  onCancel: vi.fn(),
});

/**
 * Reads a code from the messages that the sandbox has recorded for an address. The address has to
 * be encoded: in a query, the "+" of a phone number would be read as a space. If there is no
 * message of this type, the result is a text that can't match six digits, so a failing assertion
 * shows the cause.
 */
const receivedCode = async (to: string, type: string): Promise<string> => {
  const response = await fetch(`${sandbox.origin}/sandbox/mails?to=${encodeURIComponent(to)}`);
  const mails: { type: string; code: string }[] = await response.json();
  return mails.find((mail) => mail.type === type)?.code ?? 'no mail';
};
/**
 * Waits until the field is displayed, and fails if it doesn't appear in time. The type argument
 * gives the tests access to `value`.
 */
const field = (name: string) => screen.findByRole<HTMLInputElement>('textbox', { name });
/**
 * The names from the bottom of the stack to the top, so the last one is the displayed page.
 */
const routes = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name);
/**
 * `main` is the initial route, so a single remaining route means that the pages above it have been
 * closed.
 */
const isHome = () => navigationContainerRef.getRootState()?.routes.length === 1;

test('sends a code immediately, rejects a wrong one next to its field, and then accepts the sent one', async () => {
  const user = userEvent.setup();
  const params = createParams();
  const { account } = demoSignIn;
  // `withCodePage` extends the params so that the steps of the session are displayed as pages.
  new SignInSession(withCodePage(params, { action: 'login', email: account })).start(account);
  await screen.findByText(/^Resend in/);

  // Two digits are too few, so the page rejects them itself. The input stays in the field.
  await user.type(await field('E-mail code'), '12{Enter}');
  expect(screen.getByRole('alert').textContent).toBe("Enter the code's 6 digits.");
  // The field still contains "12", so these four digits complete "123456". This has the right
  // length and is sent to the server, which counts it as a failed attempt.
  await user.type(await field('E-mail code'), '3456{Enter}');
  await waitFor(() => expect(screen.getByRole('alert').textContent).toMatch(/wrong.*4 attempts left/));
  // Unlike an incomplete code, one that the server has rejected is cleared, so that the user can
  // type the next one at once.
  expect((await field('E-mail code')).value).toBe('');
  // The countdown continues after the rejection, as no new code has been sent.
  expect(screen.getByText(/^Resend in/)).toBeTruthy();

  const code = await receivedCode(account, 'email');
  await user.click(await field('E-mail code'));
  // The code is pasted as part of a sentence and with a space in its middle: 123456 becomes "Your
  // code is 123 456." The field has to extract the six digits.
  await user.paste(`Your code is ${code.slice(0, 3)} ${code.slice(3)}.`);
  await user.keyboard('{Enter}');
  await waitFor(() => expect(params.onSuccess).toHaveBeenCalledOnce());
  expect(isHome()).toBe(true);
  // The page has been closed, and closing a page cancels its session unless the step was answered
  // before.
  expect(params.onCancel).not.toHaveBeenCalled();
});

test('sends the next code by voice call, and cancels the session when the user leaves', async () => {
  const user = userEvent.setup();
  const params = createParams();
  const phone = '+81 9012345678';
  const session = new SignUpSession(withCodePage(params, { action: 'register', pageFrom: 'signUp', phone }));
  session.start({ account: phone, account_type: 'phone_number' });
  await screen.findByText(/^Resend in/);
  // The first code arrives by SMS. The voice call is only used for the next one, below.
  expect(await receivedCode(phone, 'sms')).toMatch(/^\d{6}$/);

  // Nothing in this test displays sheets, so it renders the content of this one itself.
  const push = vi.spyOn(appSheet, 'push').mockReturnValue();
  // Another code can be sent after a minute.
  vi.useFakeTimers({ now: Date.now() + 61_000, toFake: ['Date'] });
  // Only `Date` is faked, so the timers that `findByRole` and `userEvent` rely on still run. The
  // real clock returns directly after the click.
  await user.click(await screen.findByRole('button', { name: 'Resend' }));
  vi.useRealTimers();
  // The last call of `push` contains the sheet that "Resend" has opened. Its content is rendered
  // beside the page, so `screen` finds the elements of both.
  const sheet = render(push.mock.lastCall?.[0].content);
  await user.click(screen.getByRole('radio', { name: 'Voice call' }));
  await user.click(screen.getByRole('button', { name: 'Send code' }));
  sheet.unmount();
  // The click only starts the request, so the message is polled until the sandbox has recorded it.
  await waitFor(async () => expect(await receivedCode(phone, 'voice')).toMatch(/^\d{6}$/));

  // Leaves without having entered a code, so the step is unanswered and its session has to be
  // cancelled, exactly once.
  act(goBack);
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  expect(isHome()).toBe(true);
});

test('rejects an entered code if the server has refused to send a new one, and explains the reason', async () => {
  const user = userEvent.setup();
  // The server rejects, as the last code was sent less than a minute ago.
  vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -4 })));
  const types = ['email_code' as const];
  const verify = vi.fn();
  // The user needs one code of the `optional_types`. Without this field, all of `verifyTypes` are required.
  const requestParams = { verifyTypes: types, paramData: { optional_types: types }, verify, cancel: vi.fn() };
  // Opens the page without a session, so the mocks in `requestParams` show directly whether the
  // page answers or cancels.
  act(() => navigate('TwoStepVerify', { action: 'login', email: 'zoe@example.com', requestParams }));
  await screen.findByText(/^New code in/);
  // The countdown alone must not suggest that this step has sent a code.
  expect(screen.queryByText(/^Code sent to/)).toBeNull();
  // Six digits pass the check of the length, so the rejection can only come from the refused
  // request.
  await user.type(await field('E-mail code'), '123456{Enter}');
  expect(screen.getByRole('alert').textContent).toMatch(/earlier try/);
  expect(verify).not.toHaveBeenCalled();
});

test('Enter after the first of two codes moves to the second one without marking it as wrong', async () => {
  const user = userEvent.setup();
  vi.spyOn(Network, 'post').mockReturnValue(of({ code_id: 'id' }) as never);
  const verifyTypes = ['email_code' as const, 'verify_otp' as const];
  const requestParams = { verifyTypes, paramData: {}, verify: vi.fn(), cancel: vi.fn() };
  // `paramData` has no `optional_types`, so the page asks for both codes at once.
  act(() => navigate('TwoStepVerify', { action: 'login', email: 'zoe@example.com', requestParams }));
  await user.type(await field('E-mail code'), '123456{Enter}');
  const second = await field('Authenticator code');
  // The focus can move after the key press has been handled, hence the waiting.
  await waitFor(() => expect(document.activeElement).toBe(second));
  expect(screen.queryByRole('alert')).toBeNull();
  // `keyboard` types into the focused element. The digits therefore reach the second field without
  // a click, which also proves that it has the focus. Now that the user has tried to submit it, an
  // incomplete code is marked.
  await user.keyboard('12{Enter}');
  expect(screen.getByRole('alert').textContent).toBe("Enter the code's 6 digits.");
});

test("a late response doesn't switch back to the previous type of code", async () => {
  const user = userEvent.setup();
  // A subject emits nothing by itself, so the request stays pending until the test calls `next`.
  const response = new Subject<Record<string, string>>();
  const send = vi.spyOn(Network, 'post').mockReturnValue(response);
  const types = ['verify_otp' as const, 'sms_code' as const];
  const requestParams = {
    verifyTypes: types,
    paramData: { optional_types: types },
    verify: vi.fn(),
    cancel: vi.fn(),
  };
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams }));
  await user.click(await screen.findByRole('button', { name: 'Use an SMS code' }));
  expect(await field('SMS code')).toBeTruthy();
  // The user switches back while the request for the SMS code is still pending.
  await user.click(screen.getByRole('button', { name: 'Use your authenticator app' }));
  act(() => response.next({ sms_code_id: 'late' }));
  // Only the SMS code had to be requested. Neither opening the page with the authenticator nor
  // returning to it sends anything.
  expect(send).toHaveBeenCalledOnce();
  expect(screen.queryByRole('textbox', { name: 'SMS code' })).toBeNull();
});

test('returns to the previous page if the user decides not to delete the account', async () => {
  vi.spyOn(Network, 'post').mockReturnValue(of({ code_id: 'sent' }));
  // The sheet isn't displayed. The mock only records its parameters, from which the test takes
  // `dismissCallBack` below.
  const push = vi.spyOn(appSheet, 'push').mockReturnValue();
  const [verify, cancel] = [vi.fn(), vi.fn()];
  const requestParams = { verifyTypes: ['email_code' as const], paramData: {}, verify, cancel };
  // The page calls its own `cancel` instead of that of `requestParams`, so one call is expected.
  act(() => navigate('TwoStepVerify', { action: 'close_user', requestParams, cancel }));
  // For `close_user`, Enter doesn't send the complete code yet, but opens the sheet first.
  await userEvent.type(await field('E-mail code'), '123456{Enter}');
  // The user closes the sheet that asks for a confirmation.
  act(() => push.mock.lastCall?.[0].dismissCallBack?.());
  await waitFor(() => expect(cancel).toHaveBeenCalledOnce());
  expect(isHome()).toBe(true);
  // The code was complete, but without the confirmation it must not reach the server.
  expect(verify).not.toHaveBeenCalled();
});

test('sends a code that was entered before the response with its id arrived', async () => {
  const user = userEvent.setup();
  const response = new Subject<Record<string, string>>();
  vi.spyOn(Network, 'post').mockReturnValue(response);
  const verify = vi.fn();
  const requestParams = { verifyTypes: ['email_code' as const], paramData: {}, verify, cancel: vi.fn() };
  // `isKeptOpen`: the page waits for the session to close it, so the test leaves it at the end.
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams, isKeptOpen: true }));
  await user.type(await field('E-mail code'), '123456{Enter}');
  // The answer has to contain the id of the code, which only the response provides. Enter is
  // therefore remembered rather than rejected.
  expect(verify).not.toHaveBeenCalled();
  act(() => {
    response.next({ code_id: 'late' });
    response.complete();
  });
  // The answer follows without another key press, and must not be sent twice, although both Enter
  // and the response could trigger it.
  await waitFor(() =>
    expect(verify).toHaveBeenCalledExactlyOnceWith({ email_code: '123456', email_code_id: 'late' }),
  );
  act(goBack);
});

test('returns to the form with its input if no code can be sent', async () => {
  const user = userEvent.setup();
  const params = createParams();
  // Only the sending of the code fails. The earlier requests of the sign-in still reach the
  // sandbox.
  vi.spyOn(AccountService, 'sendVerifyCode').mockReturnValue(
    throwError(() => ({ code: -1, message: 'session not existed: a' })),
  );
  // Puts the form below the code page, so that the test can tell a return to the form from a
  // return to `main`.
  act(() => navigate('SignInV1'));
  const { account } = demoSignIn;
  new SignInSession(withCodePage(params, { action: 'login', email: account })).start(account);
  // The user has to close the message before the page is left and the session is cancelled.
  await user.click(await screen.findByRole('button', { name: 'Got it' }));
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  expect(routes()).toEqual(['main', 'SignInV1']);
});

test('lets the user replace the authenticator by codes from SMS and email', async () => {
  const user = userEvent.setup();
  // `sms_email_code` is a single choice that consists of two codes, so one response provides both
  // ids.
  vi.spyOn(Network, 'post').mockReturnValue(of({ sms_code_id: 's', email_code_id: 'e' }));
  const types = ['verify_otp' as const, 'sms_email_code' as const];
  const verify = vi.fn();
  const requestParams = { verifyTypes: types, paramData: { optional_types: types }, verify, cancel: vi.fn() };
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams }));
  await user.click(await screen.findByRole('button', { name: 'Use an SMS code' }));
  // Without Enter, as the second code is still missing. The Enter in the next field submits both.
  await user.type(await field('SMS code'), '111111');
  await user.type(await field('E-mail code'), '222222{Enter}');
  // `objectContaining` ignores other properties of the answer, such as the ids.
  expect(verify).toHaveBeenCalledWith(expect.objectContaining({ sms_code: '111111', email_code: '222222' }));
});

test('shows one error for two rejected codes, without marking either field', async () => {
  vi.spyOn(Network, 'post').mockReturnValue(of({ sms_code_id: 's', email_code_id: 'e' }));
  const requestParams = {
    verifyTypes: ['sms_code' as const, 'email_code' as const],
    paramData: {},
    verify: vi.fn(),
    cancel: vi.fn(),
    // The server has rejected the last codes, and allows 3 more attempts.
    verify_failed: { code: -4209, data: { un_used: 3 } },
  };
  // `verify_failed` is present from the start, as when a session requests a step again after a
  // rejection.
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams, isKeptOpen: true }));
  // `findByRole` fails if it finds several elements, so this also proves that there is only one
  // error.
  expect((await screen.findByRole('alert')).textContent).toMatch(
    /^One of the codes is wrong.*3 attempts left/,
  );
});

test('a passkey page closes or expires with its session', async () => {
  // No session is started here. The test calls the functions that `withCodePage` has added, in the
  // order in which a session would.
  const sessionParams = withCodePage(createParams(), { action: 'login' });
  // Creates new objects for each call, so the second page belongs to a request of its own.
  const request = () => ({
    verifyTypes: ['verify_passkey' as const],
    paramData: {},
    verify: vi.fn(),
    cancel: vi.fn(),
  });
  act(() => navigate('SignInV1'));
  act(() => sessionParams.requestVerifyData?.(request()));
  expect(await screen.findByRole('button', { name: 'Use passkey' })).toBeTruthy();
  // The account is locked.
  act(() => sessionParams.onError?.({ code: -109907 }));
  // After an error, the page stays open until the user presses "Back", which leads to the form.
  await userEvent.click(await screen.findByText('Back'));
  await waitFor(() => expect(routes()).toEqual(['main', 'SignInV1']));

  act(() => sessionParams.requestVerifyData?.(request()));
  // A cancelled session closes the page without any action by the user. The routes are checked
  // without waiting, so this has to happen synchronously.
  act(() => sessionParams.onCancel?.());
  expect(routes()).toEqual(['main', 'SignInV1']);
});

/** Opens a withdrawal and enters its code without confirming. After a success, the test has to close the page. */
const typeCode = async (user: ReturnType<typeof userEvent.setup>) => {
  const params = createParams();
  const session = new WithdrawSession({
    ...params,
    // Replaces the function that displays a step by one that only opens its page. Nothing here
    // closes it after a success, so the tests call `closeStepPage`.
    requestVerifyData: (requestParams) => act(() => openStepPage({ requestParams })),
  });
  session.start(smallWithdrawal);
  await screen.findByText(/^Resend in/);
  // The countdown has appeared by now, so the code was sent and can be read. Earlier,
  // `receivedCode` could return "no mail", which would be typed instead.
  await user.type(await field('E-mail code'), await receivedCode(demoSignIn.account, 'email'));
  return { params, session };
};

test('continues a withdrawal after correct codes', async () => {
  const user = userEvent.setup();
  const { params, session } = await typeCode(user);
  // Keeps the route with its params, as it is no longer the current one after the page has closed.
  const closedPage = navigationContainerRef.getCurrentRoute();
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await waitFor(() =>
    // The amount of `smallWithdrawal`.
    expect(params.onSuccess).toHaveBeenCalledWith(expect.objectContaining({ amount: '20' })),
  );
  act(() => closeStepPage(session));
  expect(isHome()).toBe(true);

  // The forward button of a browser opens the page again, which must not ask for codes.
  act(() => navigate('MultiVerifyCodesPage', closedPage?.params as never));
  // The params still describe the finished step, so the page has to recognise that it has ended.
  expect(await screen.findByText('This confirmation has ended.')).toBeTruthy();
  expect(screen.queryByRole('textbox')).toBeNull();
  act(goBack);
});

test('going back while codes are being checked cancels the withdrawal', async () => {
  const user = userEvent.setup();
  // Without a mock implementation, the real method still runs. The spy only records whether the
  // withdrawal is requested.
  const withdraw = vi.spyOn(AccountService, 'withdraw');
  const { params } = await typeCode(user);
  // The response is held before the click, so that "Back" is certain to be pressed while the check
  // is pending.
  const releaseResponse = holdResponse('/verify_mfa_step');
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await user.click(screen.getByRole('button', { name: 'Back' }));
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  // The codes are correct, so without the cancellation, this response would lead to the
  // withdrawal.
  releaseResponse();
  // Enough time for the request that must not follow.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(withdraw).not.toHaveBeenCalled();
  expect(isHome()).toBe(true);
});

test('a new withdrawal can use the code of one that was cancelled before confirming', async () => {
  const user = userEvent.setup();
  const { params } = await typeCode(user);
  // The code was typed but never submitted, so the server hasn't used it up.
  await user.click(screen.getByRole('button', { name: 'Back' }));
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  // Less than a minute has passed, so the sandbox sends no second code, and this reads that of the
  // first attempt.
  const secondAttempt = await typeCode(user);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await waitFor(() => expect(secondAttempt.params.onSuccess).toHaveBeenCalledOnce());
  act(() => closeStepPage(secondAttempt.session));
});

test('hides the last error while codes are checked again', async () => {
  const user = userEvent.setup();
  const { params, session } = await typeCode(user);
  const path = '/walletApiHost/verify_mfa_step';
  // The first check fails by a server error instead of a wrong code, so the same code can be
  // submitted again below.
  sandbox.faults.add({ path, kind: 'serverError' });
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await screen.findByRole('alert');
  sandbox.faults.clear();
  // Keeps the second check pending, so that the state between the click and the response can be
  // examined.
  const releaseResponse = holdResponse(path);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  expect(screen.queryByRole('alert')).toBeNull();
  releaseResponse();
  await waitFor(() => expect(params.onSuccess).toHaveBeenCalledOnce());
  act(() => closeStepPage(session));
});

test('shows an expired step if the page is opened without a session', async () => {
  // `as never` bypasses the type of the params, which requires a step.
  act(() => navigate('MultiVerifyCodesPage', {} as never));
  expect(await screen.findByText(/has ended/)).toBeTruthy();
});

test('offers no help with sent codes if a transaction only needs the authenticator', async () => {
  const requestParams = {
    verifyTypes: ['verify_otp'],
    paramData: {},
    transaction: { usage: 'withdraw', txn_id: 'withdrawal' },
    verify: vi.fn(),
    cancel: vi.fn(),
  };
  act(() => navigate('MultiVerifyCodesPage', { requestParams } as never));
  // Waits for the page first. Otherwise, the absence of the text would prove nothing, as nothing
  // might be displayed yet.
  await field('Authenticator code');
  expect(screen.queryByText("Didn't get a code?")).toBeNull();
});

test("signs with the device's key immediately, or opens an error page if that fails", async () => {
  const keys = simulateBiometrics();
  // The key has to exist before the page opens, as the page signs with it without any click.
  await keys.createKeys({ useDeviceCredentialsOnly: false });
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  // The device id of the risk service, without which nothing is signed.
  keyValueStore.set('KEY_FPP_DID', 'fingerprint');
  const step = () => ({
    verifyTypes: ['verify_FaceId' as const],
    paramData: { nonce: 'n' },
    verify: vi.fn(),
    cancel: vi.fn(),
  });
  const onResult = vi.fn();
  const accepted = step();
  // For this action, `onResult` takes precedence over `verify` and receives the signature.
  act(() => navigate('TwoStepVerify', { action: 'bind_biometric_keys', requestParams: accepted, onResult }));
  await waitFor(() => expect(onResult).toHaveBeenCalledOnce());
  expect(onResult).toHaveBeenCalledWith({
    biometric_type: 'FaceId',
    biometric_signature: expect.any(String),
  });
  expect(isHome()).toBe(true);

  // The user has rejected the signature.
  vi.spyOn(keys, 'createSignature').mockResolvedValue({ success: false });
  const rejected = step();
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams: rejected }));
  await waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe('BiometricsAuthFail'));
  // The error page offers another attempt, so the step is still open.
  expect(rejected.verify).not.toHaveBeenCalled();
  expect(rejected.cancel).not.toHaveBeenCalled();
});

test('clears only the wrong one of two codes', async () => {
  const user = userEvent.setup();
  const { hmAccount } = createParams();
  const { account, password } = demoSignIn;
  const { handler } = answerAsUser({ origin: sandbox.origin, account, passwords: [password] });
  // The authenticator is added by this client, so it has to be signed in first.
  await signInAsDemo(hmAccount, sandbox.origin);
  // The sandbox sends another code to the same address only after a minute.
  sandbox.clock.shift(61_000);
  // Once the account has an authenticator, withdrawals require its code, too.
  await hmAccount.bindOTPV2({ account }, (step, done, fail) => {
    // The usual handler answers every step but the one that asks for the first code of the new
    // authenticator. That code is calculated from the secret in the step's data, at the time of
    // the sandbox's clock, which is ahead of the real one.
    if (!step.require?.includes('otp_code')) return handler(step, done, fail);
    const { secret } = step.data as { secret: string };
    return done({ verify_otp: authenticatorCode(secret, sandbox.clock.now()) });
  });
  // Another minute, so that the withdrawal gets its code, too.
  sandbox.clock.shift(61_000);

  // The email code is filled in but not submitted, as the step now has a second field.
  const { session, params: withdrawal } = await typeCode(user);
  const authenticator = await field('Authenticator code');
  expect(screen.getByText("Didn't get a code?")).toBeTruthy();
  // Six digits have the right length, so they are checked by the server and cost one attempt.
  await user.type(authenticator, '000000{Enter}');
  await waitFor(() => expect(screen.getByRole('alert').textContent).toMatch(/4 attempts left/));
  // The server has only rejected the authenticator's code, so the user doesn't have to enter the
  // other one again.
  expect((await field('E-mail code')).value).toBe(await receivedCode(account, 'email'));
  const response = await fetch(`${sandbox.origin}/sandbox/authenticator?account=${account}`);
  // Typing appends to the existing input, so this only succeeds because the rejected code was
  // cleared.
  await user.type(await field('Authenticator code'), `${(await response.json()).code}{Enter}`);
  await waitFor(() => expect(withdrawal.onSuccess).toHaveBeenCalledOnce());
  act(() => closeStepPage(session));
});
