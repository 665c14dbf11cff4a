import { defer, map, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { answerAsUser } from '@/account/client/answerAsUserForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { outcomeUnknown } from '@/account/errors/lostResponse';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { authenticatorCode } from '../../../sandbox/account/authenticator';
import type { FaultKind } from '../../../sandbox/core/faults';
import { AccountCloseSession, BindOtpSession, SignUpSession } from './accountSessions';
import type { SessionParams } from './SessionParams';

const sandbox = accountServersForTests({
  getAccessToken: () => defer(() => hmAccount.getAccessToken()).pipe(map(({ token }) => token)),
});
let hmAccount: HMAccount;
const host = '/accountServiceHost';

beforeEach(() => {
  sandbox.faults.clear();
  hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host: sandbox.origin + host });
});

/**
 * Runs a session. Returns the reasons why the user had to answer a step again. `fault`: occurs when the second answer is sent. It is
 * the authenticator's code, which completes the change, after the code from the email.
 */
const runSession = async (
  account: string,
  startSession: (params: SessionParams) => void,
  fault?: { path: string; kind: FaultKind },
) => {
  const { handler } = answerAsUser({ origin: sandbox.origin, account, passwords: ['Correct horse 1'] });
  const rejections: unknown[] = [];
  let stepCount = 0;
  await new Promise((onSuccess, onError) =>
    startSession({
      hmAccount,
      calcEnvData: () => of('risk'),
      calcEnvSign: () => of('signature'),
      onSuccess,
      onError,
      requestPassword: (answer) => answer('Correct horse 1'),
      requestVerifyData: ({ verifyTypes, paramData, verify, verify_failed }) => {
        if (verify_failed) rejections.push(verify_failed);
        stepCount += 1;
        const isSecondStep = stepCount === 2;
        const sendAnswer = (answer: Record<string, unknown>) => {
          if (fault && isSecondStep) sandbox.faults.add({ ...fault, path: host + fault.path, times: 1 });
          verify(answer);
        };
        const { secret } = paramData;
        if (typeof secret === 'string')
          sendAnswer({ otp_code: authenticatorCode(secret, sandbox.clock.now()) });
        else handler({ require: verifyTypes, data: paramData }, sendAnswer, onError);
      },
    }),
  );
  return rejections;
};

/** Creates an account. The sandbox sends it the next code only after a minute, so the tests move the clock. */
const signUp = (account: string) =>
  runSession(account, (params) => new SignUpSession(params).start({ account, account_type: 'email' }));
const bindOtp = (account: string, kind: FaultKind) =>
  runSession(account, (params) => new BindOtpSession(params).start(account), {
    path: '/otp/bind_v2',
    kind,
  });

test('a change with a lost response succeeds without asking the user again', async () => {
  const account = 'lost@mail.test';
  await signUp(account);
  sandbox.clock.shift(61_000);
  expect(await bindOtp(account, 'lostResponse')).toEqual([]);

  sandbox.clock.shift(61_000);
  // Must not be called, although the service rejects the sign-in of a closed account.
  const onRejected = vi.fn();
  hmAccount.onTokenRejected = onRejected;
  const close = (params: SessionParams) => new AccountCloseSession(params).start(account);
  // Closing an account uses the same path as binding an address.
  const path = '/account/account_bind';
  expect(await runSession(account, close, { path, kind: 'lostResponse' })).toEqual([]);
  expect(onRejected).not.toHaveBeenCalled();
});

test("a change that hasn't reached the server continues with the same step", async () => {
  const account = 'dropped@mail.test';
  await signUp(account);
  sandbox.clock.shift(61_000);
  // The app's own code for a request without a valid response.
  expect(await bindOtp(account, 'drop')).toEqual([expect.objectContaining({ code: -99900 })]);
});

test("reports an unknown outcome if the server can't be asked", async () => {
  const account = 'unknown@mail.test';
  await signUp(account);
  sandbox.clock.shift(61_000);
  // The app asks here whether the authenticator was bound: one request and two retries.
  sandbox.faults.add({ path: '/accountHost/otp/query', kind: 'serverError', times: 3 });
  expect(await bindOtp(account, 'lostResponse')).toEqual([outcomeUnknown]);
});

test('errors of the first request are not reported as unknown, as it changes nothing', async () => {
  const account = 'first@mail.test';
  await signUp(account);
  sandbox.faults.add({ path: '/', kind: 'serverError' });
  await expect(
    runSession(account, (params) => new BindOtpSession(params).start(account)),
  ).rejects.toMatchObject({
    code: -99900,
  });
});
