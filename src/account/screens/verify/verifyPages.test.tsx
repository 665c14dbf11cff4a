import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, Subject, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { answerAsPerson, signInAsDemo } from '@/account/client/answerAsPersonForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { lendBiometrics } from '@/account/deviceKeys/lendBiometricsForTests';
import PasskeyAuthPage from '@/account/screens/passkey/PasskeyAuthPage';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { SignInSession, SignUpSession } from '@/account/verification/accountSessions';
import { closeStepPage, openStepPage } from '@/account/verification/pages/stepPages';
import type { SessionParams } from '@/account/verification/SessionParams';
import { WithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { appSheet } from '@/component/sheet/appSheet';
import { holdAnswer } from '@/network/request/holdAnswerForTests';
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

const sandbox = accountServersForTests({
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
});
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

const lend = (): SessionParams => ({
  hmAccount: new HMAccount({
    clientId: 'app',
    deviceId: 'phone',
    host: `${sandbox.origin}/accountServiceHost`,
  }),
  lang: 'en',
  calcEnvData: () => of('risk'),
  calcEnvSign: () => of('signature'),
  requestPassword: (answer) => answer(demoSignIn.password),
  onSuccess: vi.fn(),
  onError: vi.fn(),
  onCancel: vi.fn(),
});

const codeTo = async (to: string, type: string): Promise<string> => {
  const reply = await fetch(`${sandbox.origin}/sandbox/mails?to=${encodeURIComponent(to)}`);
  const mails: { type: string; code: string }[] = await reply.json();
  return mails.find((mail) => mail.type === type)?.code ?? 'no mail';
};
const field = (name: string) => screen.findByRole<HTMLInputElement>('textbox', { name });
const routes = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name);
const isHome = () => navigationContainerRef.getRootState()?.routes.length === 1;

test('a code is sent at once; a refused one is told beside its field, and the same message can be tried again', async () => {
  const user = userEvent.setup();
  const params = lend();
  const { account } = demoSignIn;
  new SignInSession(withCodePage(params, { action: 'login', email: account })).start(account);
  await screen.findByText(/^Resend in/);

  await user.type(await field('E-mail code'), '12{Enter}');
  expect(screen.getByRole('alert').textContent).toBe("Enter the code's 6 digits.");
  await user.type(await field('E-mail code'), '3456{Enter}');
  await waitFor(() => expect(screen.getByRole('alert').textContent).toMatch(/wrong.*4 attempts left/));
  expect((await field('E-mail code')).value).toBe('');
  expect(screen.getByText(/^Resend in/)).toBeTruthy();

  const code = await codeTo(account, 'email');
  await user.click(await field('E-mail code'));
  await user.paste(`Your code is ${code.slice(0, 3)} ${code.slice(3)}.`);
  await user.keyboard('{Enter}');
  await waitFor(() => expect(params.onSuccess).toHaveBeenCalledOnce());
  expect(isHome()).toBe(true);
  expect(params.onCancel).not.toHaveBeenCalled();
});

test('the next code can come by a call; who leaves the page gives up', async () => {
  const user = userEvent.setup();
  const params = lend();
  const phone = '+81 9012345678';
  const session = new SignUpSession(withCodePage(params, { action: 'register', pageFrom: 'signUp', phone }));
  session.start({ account: phone, account_type: 'phone_number' });
  await screen.findByText(/^Resend in/);
  expect(await codeTo(phone, 'sms')).toMatch(/^\d{6}$/);

  const push = vi.spyOn(appSheet, 'push').mockReturnValue();
  vi.useFakeTimers({ now: Date.now() + 61_000, toFake: ['Date'] });
  await user.click(await screen.findByRole('button', { name: 'Resend' }));
  vi.useRealTimers();
  const sheet = render(push.mock.lastCall?.[0].content);
  await user.click(screen.getByRole('radio', { name: 'Voice call' }));
  await user.click(screen.getByRole('button', { name: 'Send code' }));
  sheet.unmount();
  await waitFor(async () => expect(await codeTo(phone, 'voice')).toMatch(/^\d{6}$/));

  act(goBack);
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  expect(isHome()).toBe(true);
});

test('a code of which this phone knows nothing can not be confirmed, and the page says so', async () => {
  const user = userEvent.setup();
  vi.spyOn(Network, 'post').mockReturnValue(throwError(() => ({ code: -4 })));
  const kinds = ['email_code' as const];
  const verify = vi.fn();
  const requestParams = { verifyTypes: kinds, paramData: { optional_types: kinds }, verify, cancel: vi.fn() };
  act(() => navigate('TwoStepVerify', { action: 'login', email: 'zoe@example.com', requestParams }));
  await screen.findByText(/^New code in/);
  expect(screen.queryByText(/^Code sent to/)).toBeNull();
  await user.type(await field('E-mail code'), '123456{Enter}');
  expect(screen.getByRole('alert').textContent).toMatch(/earlier try/);
  expect(verify).not.toHaveBeenCalled();
});

test('Enter after the first of two codes moves on to the second one, which is not marked as wrong yet', async () => {
  const user = userEvent.setup();
  vi.spyOn(Network, 'post').mockReturnValue(of({ code_id: 'id' }) as never);
  const verifyTypes = ['email_code' as const, 'verify_otp' as const];
  const requestParams = { verifyTypes, paramData: {}, verify: vi.fn(), cancel: vi.fn() };
  act(() => navigate('TwoStepVerify', { action: 'login', email: 'zoe@example.com', requestParams }));
  await user.type(await field('E-mail code'), '123456{Enter}');
  const second = await field('Authenticator code');
  await waitFor(() => expect(document.activeElement).toBe(second));
  expect(screen.queryByRole('alert')).toBeNull();
  await user.keyboard('12{Enter}');
  expect(screen.getByRole('alert').textContent).toBe("Enter the code's 6 digits.");
});

test('a message that is sent late leaves the user with the kind of code that they have switched to', async () => {
  const user = userEvent.setup();
  const reply = new Subject<Record<string, string>>();
  const send = vi.spyOn(Network, 'post').mockReturnValue(reply);
  const kinds = ['verify_otp' as const, 'sms_code' as const];
  const requestParams = {
    verifyTypes: kinds,
    paramData: { optional_types: kinds },
    verify: vi.fn(),
    cancel: vi.fn(),
  };
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams }));
  await user.click(await screen.findByRole('button', { name: 'Use an SMS code' }));
  expect(await field('SMS code')).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Use your authenticator app' }));
  act(() => reply.next({ sms_code_id: 'late' }));
  expect(send).toHaveBeenCalledOnce();
  expect(screen.queryByRole('textbox', { name: 'SMS code' })).toBeNull();
  send.mockRestore();
});

test('whoever keeps their account after all is back where they came from', async () => {
  const send = vi.spyOn(Network, 'post').mockReturnValue(of({ code_id: 'sent' }));
  const push = vi.spyOn(appSheet, 'push').mockReturnValue();
  const [verify, cancel] = [vi.fn(), vi.fn()];
  const requestParams = { verifyTypes: ['email_code' as const], paramData: {}, verify, cancel };
  act(() => navigate('TwoStepVerify', { action: 'close_user', requestParams, cancel }));
  await userEvent.type(await field('E-mail code'), '123456{Enter}');
  act(() => push.mock.lastCall?.[0].dismissCallBack?.());
  await waitFor(() => expect(cancel).toHaveBeenCalledOnce());
  expect(isHome()).toBe(true);
  expect(verify).not.toHaveBeenCalled();
  push.mockRestore();
  send.mockRestore();
});

test('a code that is confirmed before the page has heard of its message goes out with one tap', async () => {
  const user = userEvent.setup();
  const reply = new Subject<Record<string, string>>();
  const send = vi.spyOn(Network, 'post').mockReturnValue(reply);
  const verify = vi.fn();
  const requestParams = { verifyTypes: ['email_code' as const], paramData: {}, verify, cancel: vi.fn() };
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams, isKeptOpen: true }));
  await user.type(await field('E-mail code'), '123456{Enter}');
  expect(verify).not.toHaveBeenCalled();
  act(() => {
    reply.next({ code_id: 'late' });
    reply.complete();
  });
  await waitFor(() =>
    expect(verify).toHaveBeenCalledExactlyOnceWith({ email_code: '123456', email_code_id: 'late' }),
  );
  act(goBack);
  send.mockRestore();
});

test('who can have no code sent any more is back on the form, with all that was typed', async () => {
  const user = userEvent.setup();
  const params = lend();
  vi.spyOn(AccountService, 'sendVerifyCode').mockReturnValue(
    throwError(() => ({ code: -1, message: 'session not existed: a' })),
  );
  act(() => navigate('SignInV1'));
  const { account } = demoSignIn;
  new SignInSession(withCodePage(params, { action: 'login', email: account })).start(account);
  await user.click(await screen.findByRole('button', { name: 'Got it' }));
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  expect(routes()).toEqual(['main', 'SignInV1']);
});

test('an authenticator that is not at hand can be left for the codes by message and mail', async () => {
  const user = userEvent.setup();
  vi.spyOn(Network, 'post').mockReturnValue(of({ sms_code_id: 's', email_code_id: 'e' }));
  const kinds = ['verify_otp' as const, 'sms_email_code' as const];
  const verify = vi.fn();
  const requestParams = { verifyTypes: kinds, paramData: { optional_types: kinds }, verify, cancel: vi.fn() };
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams }));
  await user.click(await screen.findByRole('button', { name: 'Use an SMS code' }));
  await user.type(await field('SMS code'), '111111');
  await user.type(await field('E-mail code'), '222222{Enter}');
  expect(verify).toHaveBeenCalledWith(expect.objectContaining({ sms_code: '111111', email_code: '222222' }));
});

test('of two codes that are refused together, none is called the wrong one', async () => {
  vi.spyOn(Network, 'post').mockReturnValue(of({ sms_code_id: 's', email_code_id: 'e' }));
  const requestParams = {
    verifyTypes: ['sms_code' as const, 'email_code' as const],
    paramData: {},
    verify: vi.fn(),
    cancel: vi.fn(),
    verify_failed: { code: -4209, data: { un_used: 3 } },
  };
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams, isKeptOpen: true }));
  expect((await screen.findByRole('alert')).textContent).toMatch(
    /^One of the codes is wrong.*3 attempts left/,
  );
});

test('a passkey page ends with its session', async () => {
  const lent = withCodePage(lend(), { action: 'login' });
  const request = () => ({
    verifyTypes: ['verify_passkey' as const],
    paramData: {},
    verify: vi.fn(),
    cancel: vi.fn(),
  });
  act(() => navigate('SignInV1'));
  act(() => lent.requestVerifyData?.(request()));
  expect(await screen.findByRole('button', { name: 'Use passkey' })).toBeTruthy();
  act(() => lent.onError?.({ code: -109907 }));
  await userEvent.click(await screen.findByText('Back'));
  await waitFor(() => expect(routes()).toEqual(['main', 'SignInV1']));

  act(() => lent.requestVerifyData?.(request()));
  act(() => lent.onCancel?.());
  expect(routes()).toEqual(['main', 'SignInV1']);
});

/** A withdrawal whose code is typed, and not yet confirmed. */
const typeCode = async (user: ReturnType<typeof userEvent.setup>) => {
  const params = lend();
  const session = new WithdrawSession({
    ...params,
    requestVerifyData: (requestParams) => act(() => openStepPage({ requestParams })),
  });
  session.start(smallWithdrawal);
  await screen.findByText(/^Resend in/);
  await user.type(await field('E-mail code'), await codeTo(demoSignIn.account, 'email'));
  return { params, session };
};

test('a withdrawal goes on once its codes are right', async () => {
  const user = userEvent.setup();
  const { params, session } = await typeCode(user);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await waitFor(() =>
    expect(params.onSuccess).toHaveBeenCalledWith(expect.objectContaining({ amount: '20' })),
  );
  act(() => closeStepPage(session));
  expect(isHome()).toBe(true);
});

test('who goes back while the codes of a withdrawal are checked has stopped it', async () => {
  const user = userEvent.setup();
  const withdraw = vi.spyOn(AccountService, 'withdraw');
  const { params } = await typeCode(user);
  const letGo = holdAnswer('/verify_mfa_step');
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await user.click(screen.getByRole('button', { name: 'Back' }));
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  letGo();
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(withdraw).not.toHaveBeenCalled();
  expect(isHome()).toBe(true);
  withdraw.mockRestore();
});

test('who goes back before confirming a withdrawal, and begins anew, has a code already', async () => {
  const user = userEvent.setup();
  const { params } = await typeCode(user);
  await user.click(screen.getByRole('button', { name: 'Back' }));
  await waitFor(() => expect(params.onCancel).toHaveBeenCalledOnce());
  const again = await typeCode(user);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await waitFor(() => expect(again.params.onSuccess).toHaveBeenCalledOnce());
  act(() => closeStepPage(again.session));
});

test('while codes are checked again, nothing is said of the try before', async () => {
  const user = userEvent.setup();
  const { params, session } = await typeCode(user);
  const path = '/walletApiHost/verify_mfa_step';
  sandbox.faults.add({ path, kind: 'serverError' });
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await screen.findByRole('alert');
  sandbox.faults.clear();
  const letGo = holdAnswer(path);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  expect(screen.queryByRole('alert')).toBeNull();
  letGo();
  await waitFor(() => expect(params.onSuccess).toHaveBeenCalledOnce());
  act(() => closeStepPage(session));
});

test('the address of the page, opened without a session, says so', async () => {
  act(() => navigate('MultiVerifyCodesPage', {} as never));
  expect(await screen.findByText(/has ended/)).toBeTruthy();
});

test("a phone's key signs the step at once; a user who would not is led to another page", async () => {
  const keys = lendBiometrics();
  await keys.createKeys({ useDeviceCredentialsOnly: false });
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(keys);
  keyValueStore.set('KEY_FPP_DID', 'fingerprint');
  const step = () => ({
    verifyTypes: ['verify_FaceId' as const],
    paramData: { nonce: 'n' },
    verify: vi.fn(),
    cancel: vi.fn(),
  });
  const onResult = vi.fn();
  const asked = step();
  act(() => navigate('TwoStepVerify', { action: 'bind_biometric_keys', requestParams: asked, onResult }));
  await waitFor(() => expect(onResult).toHaveBeenCalledOnce());
  expect(onResult).toHaveBeenCalledWith({
    biometric_type: 'FaceId',
    biometric_signature: expect.any(String),
  });
  expect(isHome()).toBe(true);

  await keys.deleteKeys();
  const refused = step();
  act(() => navigate('TwoStepVerify', { action: 'login', requestParams: refused }));
  await waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe('BiometricsAuthFail'));
  expect(refused.verify).not.toHaveBeenCalled();
  expect(refused.cancel).not.toHaveBeenCalled();
});

test('of two codes, only the mistyped one is typed again', async () => {
  const user = userEvent.setup();
  const { hmAccount } = lend();
  const { account, password } = demoSignIn;
  const { handler } = answerAsPerson({ origin: sandbox.origin, account, passwords: [password] });
  await signInAsDemo(hmAccount, sandbox.origin);
  sandbox.clock.shift(61_000);
  await hmAccount.bindOTPV2({ account }, (step, done, fail) => {
    if (!step.require?.includes('otp_code')) return handler(step, done, fail);
    const { secret } = step.data as { secret: string };
    return done({ verify_otp: authenticatorCode(secret, sandbox.clock.now()) });
  });
  sandbox.clock.shift(61_000);

  const { session, params: withdrawal } = await typeCode(user);
  const authenticator = await field('Authenticator code');
  await user.type(authenticator, '000000{Enter}');
  await waitFor(() => expect(screen.getByRole('alert').textContent).toMatch(/4 attempts left/));
  expect((await field('E-mail code')).value).toBe(await codeTo(account, 'email'));
  const reply = await fetch(`${sandbox.origin}/sandbox/authenticator?account=${account}`);
  await user.type(await field('Authenticator code'), `${(await reply.json()).code}{Enter}`);
  await waitFor(() => expect(withdrawal.onSuccess).toHaveBeenCalledOnce());
  act(() => closeStepPage(session));
});
