import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { answerAsUser } from '@/account/client/answerAsUserForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { ResetSecurityAccount, VerifySession } from '@/account/spare/sessions';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import type { AccountSession } from './AccountSession';
import {
  AccountCloseSession,
  AccountUnBindSession,
  BindAccountSession,
  BindOtpSession,
  ResetOtpSession,
  ResetPasswordSession,
  SignInSession,
  SignUpSession,
} from './accountSessions';
import type { SessionParams } from './SessionParams';

// Without a token: no user is signed in.
const sandbox = accountServersForTests({});

const calcEnvSign = () => of('signature');
const createParams = (): SessionParams => ({
  hmAccount: new HMAccount({
    clientId: 'app',
    deviceId: 'phone',
    host: `${sandbox.origin}/accountServiceHost`,
  }),
  lang: 'en',
  host: 'https://other.test',
  biometricKeyMd5: 'md5',
  enablePasskey: false,
  passkeySupport: true,
  calcEnvData: (kind) => of(`risk ${kind}`),
  calcEnvSign,
});

/** Sessions request the basic device data, which is kind 0. */
const risk = { bzdata: 'risk 0', calcEnvSign };
const mail = { account: 'a@b.test', account_type: 'email' };
/** `further`: sessions pass additional fields on to the server. */
const phone = { account: '+1 5551234', account_type: 'phone_number', further: 1 };

/** Methods of the account client that run a session. */
type Operation = {
  [Name in keyof HMAccount]: HMAccount[Name] extends (
    params: Record<string, unknown>,
    handler: AccountSession['sessionHandler'],
  ) => Promise<unknown>
    ? Name
    : never;
}[keyof HMAccount];
type Start = (params: SessionParams) => AccountSession;

const startSession = <Session extends AccountSession>(
  session: Session,
  start: (session: Session) => void,
) => {
  start(session);
  return session;
};

// Each row: the method that the session calls, its start, the type of code that `account` receives (undefined if the codes go to
// other addresses), and the request.
test.each<[Operation, Start, string | undefined, object]>([
  [
    'login',
    // Without a name before the "@", it isn't an email address.
    (params) => startSession(new SignInSession(params), (session) => session.start('@nobody')),
    'sms_code',
    {
      account: '@nobody',
      keep_login_state: false,
      host: 'https://other.test',
      lang: 'en',
      biometric_key_md5: 'md5',
      enable_passkey: false,
      passkey_support: true,
      ...risk,
    },
  ],
  [
    'register',
    (params) =>
      startSession(new SignUpSession(params), (session) =>
        // The page's fields replace those of the session, except for the risk data.
        session.start({ ...mail, lang: 'fr', host: 'https://mine.test', bzdata: 'own' }),
      ),
    'email_code',
    { ...mail, lang: 'fr', host: 'https://mine.test', ...risk },
  ],
  [
    'forgetPassword',
    (params) => startSession(new ResetPasswordSession(params), (session) => session.start('a@b.test')),
    'email_code',
    { account: 'a@b.test', lang: 'en', ...risk },
  ],
  [
    'accountBind',
    (params) => startSession(new BindAccountSession(params), (session) => session.start(phone)),
    'sms_code',
    { action: 'account_bind', lang: 'en', ...phone, ...risk },
  ],
  [
    'unbindAccount',
    (params) =>
      startSession(new AccountUnBindSession(params), (session) => session.start('a@b.test', 'email')),
    'email_code',
    { action: 'account_unbind', lang: 'en', ...mail, ...risk },
  ],
  [
    'bindOTPV2',
    // Only the second "@" makes it an email address.
    (params) => startSession(new BindOtpSession(params), (session) => session.start('@x@b.test')),
    'email_code',
    { account: '@x@b.test', lang: 'en', ...risk },
  ],
  [
    'resetOtpV2',
    (params) => startSession(new ResetOtpSession(params), (session) => session.start('+1 5551234')),
    'sms_code',
    { action: 'reset_otp', account: '+1 5551234', lang: 'en', ...risk },
  ],
  [
    'resetSecurityAccount',
    (params) => startSession(new ResetSecurityAccount(params), (session) => session.start('a@b.test')),
    undefined,
    { account: 'a@b.test', lang: 'en', ...risk },
  ],
  [
    'safeCloseAccount',
    (params) => startSession(new AccountCloseSession(params), (session) => session.start('a@b.test')),
    undefined,
    { action: 'close_user', account: 'a@b.test', lang: 'en', ...risk },
  ],
  [
    'verifyAccount',
    (params) => startSession(new VerifySession(params), (session) => session.start(phone)),
    'sms_code',
    { lang: 'en', ...phone },
  ],
])("%s sends the session's parameters", async (operation, start, codeKind, request) => {
  const params = createParams();
  const call = vi.spyOn(params.hmAccount, operation).mockResolvedValue('done');
  const result = await new Promise((onSuccess, onError) => {
    const session = start({ ...params, onSuccess, onError });
    expect(session.verifyCodeType).toBe(codeKind);
    expect(call).toHaveBeenCalledWith(request, session.sessionHandler);
  });
  expect(result).toBe('done');
});

/** Simulates a user who answers with the given passwords, and with codes from the mailbox. */
const createUser = (account: string, passwords: string[], wrongCodes?: string[]) => {
  const { handler, steps } = answerAsUser({ origin: sandbox.origin, account, passwords, wrongCodes });
  /** For each step that asks for codes: why the previous codes were rejected. Undefined at the first attempt. */
  const rejections: unknown[] = [];
  const screen: Partial<SessionParams> = {
    // Sends sign-ins to the sandbox instead of "other.test".
    host: undefined,
    requestVerifyData: ({ verifyTypes, paramData, verify, verify_failed }) => {
      rejections.push(verify_failed);
      handler({ require: verifyTypes, data: paramData }, verify, () => expect.unreachable());
    },
    requestPassword: (answer) => answer(passwords[0] ?? ''),
  };
  return { screen, steps, rejections };
};

const outcome = (params: SessionParams, start: (params: SessionParams) => void) =>
  new Promise((resolve, reject) => start({ ...params, onSuccess: resolve, onError: reject }));

test('signs up after a wrong code, signs in, and closes the account', async () => {
  const account = 'sessions@mail.test';
  const { screen, rejections } = createUser(account, ['Correct horse 1'], ['000000']);
  const params = { ...createParams(), ...screen };
  const request = { account, account_type: 'email' };
  await outcome(params, (sessionParams) => new SignUpSession(sessionParams).start(request));
  expect(rejections).toEqual([undefined, expect.objectContaining({ code: -4209 })]);

  // The sandbox sends another code to the same address only after a minute.
  sandbox.clock.shift(61_000);
  const wrongPasswordParams = {
    ...params,
    requestPassword: (answer: (text: string) => void) => answer('wrong'),
  };
  await expect(
    outcome(wrongPasswordParams, (sessionParams) => new SignInSession(sessionParams).start(account)),
  ).rejects.toMatchObject({
    // The password is wrong.
    code: -4201,
  });
  // `true`: `keepLoginState`.
  await outcome(params, (sessionParams) => new SignInSession(sessionParams).start(account, true));
  sandbox.clock.shift(61_000);
  await outcome(params, (sessionParams) => new AccountCloseSession(sessionParams).start(account));
  await expect(
    outcome(params, (sessionParams) => new SignInSession(sessionParams).start(account)),
  ).rejects.toMatchObject({
    // The account doesn't exist any more.
    code: -2002,
  });
});

test('cancelling a session ends it immediately, reports it once, and ends its request', async () => {
  const params = createParams();
  const callbacks = { onCancel: vi.fn(), onError: vi.fn(), onSuccess: vi.fn() };
  const login = vi.spyOn(params.hmAccount, 'login');
  const session = await new Promise<SignInSession>((resolve) => {
    const pendingSession = new SignInSession({
      ...params,
      ...callbacks,
      host: undefined,
      // The password is never entered, so the session waits.
      requestPassword: () => resolve(pendingSession),
    });
    pendingSession.start('demo@velkor.test');
  });
  session.cancel();
  session.cancel();
  await expect(login.mock.results[0]?.value).rejects.toThrow('given up');
  expect(callbacks.onCancel).toHaveBeenCalledTimes(1);
  expect(callbacks.onError).not.toHaveBeenCalled();
});

test('cancelling during the last request does not sign the user in', async () => {
  const account = 'demo@velkor.test';
  const { screen } = createUser(account, ['Velkor2026']);
  const params = { ...createParams(), ...screen };
  const login = vi.spyOn(params.hmAccount, 'login');
  await new Promise<void>((onCancel) => {
    const session = new SignInSession({
      ...params,
      onCancel,
      requestVerifyData: (request) =>
        params.requestVerifyData?.({
          ...request,
          // The user leaves right after sending the code.
          verify: (answer) => {
            request.verify(answer);
            session.cancel();
          },
        }),
    });
    session.start(account);
  });
  await expect(login.mock.results[0]?.value).rejects.toThrow('given up');
  expect(params.hmAccount.tokenStorate.getToken('refresh')).toBeNull();
});

test('reports the outcome if the user leaves while the account is being closed', async () => {
  const account = 'leaving@mail.test';
  const { screen } = createUser(account, ['Correct horse 1']);
  const params = { ...createParams(), ...screen };
  await outcome(params, (sessionParams) =>
    new SignUpSession(sessionParams).start({ account, account_type: 'email' }),
  );
  const close = (wrongCodes?: string[]) => {
    sandbox.clock.shift(61_000);
    const { requestVerifyData } = createUser(account, [], wrongCodes).screen;
    return new Promise<string>((resolve) => {
      const session = new AccountCloseSession({
        ...params,
        onSuccess: () => resolve('closed'),
        onCancel: () => resolve('given up'),
        requestVerifyData: (request) =>
          requestVerifyData?.({
            ...request,
            // The user leaves right after sending the code.
            verify: (answer) => {
              request.verify(answer);
              session.cancel();
            },
          }),
      });
      session.start(account);
    });
  };
  // After a wrong code, the server closes nothing, so the cancellation takes effect. After a correct one, it is too late.
  expect(await close(['000000'])).toBe('given up');
  expect(await close()).toBe('closed');
});

test('cancelling a session within `onSuccess` has no effect', async () => {
  const params = createParams();
  vi.spyOn(params.hmAccount, 'login').mockResolvedValue('done');
  const onCancel = vi.fn();
  await new Promise<void>((resolve) => {
    const onSuccess = () => {
      session.cancel();
      resolve();
    };
    const session = new SignInSession({ ...params, onCancel, onSuccess });
    session.start('a@b.test');
  });
  expect(onCancel).not.toHaveBeenCalled();
});

test('completes an answer for the server without overwriting its fields', async () => {
  const session = new BindOtpSession({
    ...createParams(),
    requestVerifyData: ({ verify }) => verify({ otp_code: '1' }),
  });
  session.account = 'a@b.test';
  const answer = () =>
    new Promise((done, fail) => session.sessionHandler({ require: ['otp_code'] }, done, fail));
  expect(await answer()).toEqual({ username: 'a@b.test', otp_code: '1' });
  expect(session.handleVerifyData?.({ username: 'own' })).toEqual({ username: 'own' });
  // The app can't answer steps of an unknown type.
  await expect(
    new Promise((done, fail) => session.sessionHandler({ require: ['telepathy'] }, done, fail)),
  ).rejects.toThrow('telepathy');
});
