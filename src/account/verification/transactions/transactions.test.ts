/*
 * Runs whole sessions against a sandbox of the servers, with a demo user who is signed in once for
 * all tests. Before each test, the dependencies and the required steps are set again. A test then
 * sets its own steps, gives `createParams` the callbacks that play the user, and awaits `outcome`,
 * which turns the session's callbacks into a promise. Spies replace single requests where the test
 * needs to control the answer or look at what was sent.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import { firstValueFrom, from, map, of, Subject } from 'rxjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { signInAsDemo } from '@/account/client/answerAsUserForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { BindOtpSessionV3 } from '@/account/spare/sessions';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { StepRequest } from '@/account/verification/StepRequest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { httpClient } from '@/platform/connection/httpClient';
import { demoSignIn } from '../../../../sandbox/account/accounts';
import { authenticatorCode } from '../../../../sandbox/account/authenticator';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { smallWithdrawal } from '../../../../sandbox/wallet/smallWithdrawal';
import { PasskeyDeleteSession } from './keySessions';
import { readTransaction, type VerifyTransaction } from './VerifyTransaction';
import {
  AntiPhishingSession,
  CreateOrderSession,
  TrelmTransferSession,
  WithdrawSession,
} from './withdrawSessions';

/**
 * Shared by all tests, so what one of them changes here, such as the required steps, lasts until
 * something sets it again.
 */
const sandbox = accountServersForTests({});
let hmAccount: HMAccount;
const { account } = demoSignIn;

beforeAll(async () => {
  const host = `${sandbox.origin}/accountServiceHost`;
  hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host });
  await signInAsDemo(hmAccount, sandbox.origin);
});
beforeEach(async () => {
  // Asks `hmAccount` at each call instead of keeping a token from the sign-in.
  const token = () => from(hmAccount.getAccessToken()).pipe(map((record) => record.token));
  setDependenciesForTests(sandbox.origin, {
    getAccessToken: token,
    // The spread comes first, so that the current access token replaces an `awsToken` of the demo
    // account.
    getTradingToken: () => token().pipe(map((awsToken) => ({ ...demoAccount, awsToken }))),
    calcEnvSign: () => of('signature'),
  });
  // Returns to the default steps, whatever the previous test has set.
  await setRequiredSteps();
});

/**
 * Sets the steps of the next transactions, each as a list of verification types. By default, the account's own codes. Upper and
 * lower case only matter for changes of keys.
 */
const setRequiredSteps = (steps?: string[][]) =>
  httpClient.request({
    method: 'POST',
    url: `${sandbox.origin}/sandbox/verification`,
    headers: { 'Content-Type': 'application/json' },
    data: { steps },
  });

/** Answers code steps with the code from the mailbox, after the given wrong ones. */
const typeCode = (wrongCodes: string[] = []) => {
  // Kept between calls, so that a second attempt refers to the same mail. Each `typeCode()` has
  // its own, and so sends its own mail.
  let email_code_id: string | undefined;
  return async ({ verifyTypes, transaction, verify }: StepRequest) => {
    expect(verifyTypes).toEqual(['email_code']);
    const usage = transaction?.usage ?? '';
    email_code_id ??= (
      await firstValueFrom(
        AccountService.sendVerifyCode({ types: ['email'], usage, lang: 'en', is_resend: false }),
      )
    ).email_code_id;
    const { data } = await httpClient.request({ url: `${sandbox.origin}/sandbox/mails?to=${account}` });
    const [mail] = data as { code: string }[];
    // Uses up the wrong codes first. With `['000000']`, the first call answers "000000". The
    // second finds the list empty, so `shift` returns undefined and the code from the mail is
    // sent.
    verify({ email_code: wrongCodes.shift() ?? mail?.code, email_code_id });
  };
};

/**
 * Has no callback that shows a page or a captcha. A test has to add those that its steps need, and
 * can replace the defaults, as `changes` is spread last.
 */
const createParams = (changes: Partial<SessionParams> = {}): SessionParams => ({
  hmAccount,
  lang: 'en',
  calcEnvData: () => of('risk'),
  calcEnvSign: () => of('signature'),
  ...changes,
});
/**
 * Sets `onSuccess` and `onError` after the spread, so those in `params` would be ignored. A
 * session that fails rejects the promise, which ends the test with the session's own error.
 */
const outcome = <Result>(
  params: SessionParams,
  start: (params: SessionParams<Result>) => void,
): Promise<Result> =>
  new Promise((resolve, reject) => start({ ...params, onSuccess: resolve, onError: reject }));

test('a withdrawal completes its steps in order, and accepts a second attempt after a wrong code', async () => {
  await setRequiredSteps([['Captcha'], ['Email']]);
  const captcha = vi.fn(() => of({ validate: 'yes' }));
  const requestVerifyData = vi.fn(typeCode(['000000']));
  const params = createParams({ requestGtCaptcha: captcha, requestVerifyData });
  const result = await outcome(params, (sessionParams) =>
    new WithdrawSession(sessionParams).start(smallWithdrawal, { os: 'web' }),
  );
  expect(result).toMatchObject({ code: 'USDT_TRC20', amount: '20', status: 'pending' });
  expect(captcha).toHaveBeenCalledWith({ captchaId: 'sandbox', riskType: 'slide', lang: 'en' });
  // The match includes the length of the list, so the page was shown exactly twice. The error of
  // the first attempt is handed to the second as `verify_failed`.
  expect(requestVerifyData.mock.calls).toMatchObject([
    [{ transaction: { usage: 'withdraw', biz_params: smallWithdrawal, device_info: { os: 'web' } } }],
    // The code was wrong.
    [{ verify_failed: { code: -4209 } }],
  ]);
});

test('asks again after a lost request, instead of ending the withdrawal', async () => {
  await setRequiredSteps([['hyperlink'], ['email']]);
  const path = '/walletApiHost/verify_mfa_step/';
  // Only the first confirmation of a step is lost, so the repeated one gets through.
  sandbox.faults.add({ path, kind: 'drop', times: 1 });
  // The link is sent and opened before the session starts, so its `code_id` is ready when the page
  // asks for it.
  const code_id = (await firstValueFrom(AccountService.sendHyperlink({ type: 'email', usage: 'withdraw' })))
    .code_id;
  // Opens the link from the mail.
  await httpClient.request({ url: `${sandbox.origin}/sandbox/links/${code_id}` });
  // One entry for each time that a page is shown. The last is undefined again, because an error is
  // only passed to the repetition of its own step, not to the next one.
  const rejections: unknown[] = [];
  const answerCode = typeCode();
  const requestVerifyData = (step: StepRequest) => {
    rejections.push(step.verify_failed);
    if (step.verifyTypes.includes('hyperlink')) step.verify({ code_id });
    else void answerCode(step);
  };
  await outcome(createParams({ requestVerifyData }), (sessionParams) =>
    new WithdrawSession(sessionParams).start(smallWithdrawal),
  );
  // The link, the link again after the lost request, and the code.
  expect(rejections).toEqual([undefined, expect.objectContaining({ code: 'ERR_NETWORK' }), undefined]);
});

test('a withdrawal that was sent reports its outcome even if the user leaves', async () => {
  // With no steps, the withdrawal is sent as soon as the transaction is open.
  await setRequiredSteps([]);
  // Keeps the request unanswered until the test emits a value, so that the user can leave in
  // between.
  const response = new Subject<string>();
  const withdraw = vi.spyOn(AccountService, 'withdraw').mockReturnValue(response);
  const onCancel = vi.fn();
  const result = outcome(createParams({ onCancel }), (sessionParams) => {
    const session = new WithdrawSession(sessionParams);
    session.start(smallWithdrawal);
    // Cancelling has to wait for the request, since the session only becomes irreversible right
    // before its final action. The answer also has to come after it, as a `Subject` doesn't repeat
    // values for late subscribers.
    void vi
      .waitFor(() => expect(withdraw).toHaveBeenCalled())
      .then(() => {
        session.cancel();
        response.next('sent');
      });
  });
  expect(await result).toBe('sent');
  expect(onCancel).not.toHaveBeenCalled();
  // Gives the tests below the real request again.
  withdraw.mockRestore();
});

test('fails without further steps if no captcha can be shown', async () => {
  await setRequiredSteps([['captcha', 'email']]);
  const requestVerifyData = vi.fn();
  // The params lack `requestGtCaptcha`. The error of the captcha step ends the sequence, so
  // neither a page for codes nor the withdrawal follows.
  const withdraw = outcome(createParams({ requestVerifyData }), (sessionParams) =>
    new WithdrawSession(sessionParams).start(smallWithdrawal),
  );
  await expect(withdraw).rejects.toThrow('AccountSession requestGtCaptcha not config');
  expect(requestVerifyData).not.toHaveBeenCalled();
});

// "other" asks the server not to require a passkey. The data of a withdrawal stands for an order, as its content doesn't matter.
test.each([
  [true, ''],
  [false, 'other'],
  [undefined, 'other'],
])('with passkeys allowed: %s, an order is verified with ext "%s"', async (enablePasskey, ext) => {
  await setRequiredSteps([]);
  // Installed after the steps are set, so that this request isn't counted. The single call is the
  // one that opens the transaction: the session sends no order itself.
  const requestSpy = vi.spyOn(httpClient, 'request');
  const params = createParams({ enablePasskey, biometricKeyMd5: 'md5' });
  const verifiedTransaction = await outcome<VerifyTransaction>(params, (sessionParams) =>
    new CreateOrderSession(sessionParams).start(smallWithdrawal),
  );
  expect(verifiedTransaction.txn_id).not.toBe('');
  expect(requestSpy).toHaveBeenCalledTimes(1);
  // At this level the body is already JSON text, so it is parsed before the comparison.
  expect(JSON.parse(String(requestSpy.mock.calls[0]?.[0].data))).toMatchObject({
    usage: 'create_order',
    biz_params: smallWithdrawal,
    biometric_key: 'md5',
    ext,
  });
});

/** Binds this device's key to the account, and returns a function that signs with it. */
const bindDeviceKey = async () => {
  // Without steps, the transaction opened below can be used for the binding at once.
  await setRequiredSteps([]);
  const request = { usage: 'bind_biometric_keys', biz_params: {}, ext: '' };
  const { txn_id } = readTransaction(await firstValueFrom(AccountService.generateMfaParams(request)));
  const { publicKey, privateKey } = generateKeyPairSync('ed25519');
  // The public key in DER form (SPKI), as base64 text. The private key stays in the returned
  // function.
  const data = publicKey.export({ format: 'der', type: 'spki' }).toString('base64');
  const key = { biometric_type: 'FaceId', biometric_key_md5: 'this phone', data };
  // The sandbox accepts any signature for binding a key.
  await hmAccount.bindBiometricsAuth({ txn_id, ...key }, (_step, answer) =>
    answer({ biometric_signature: 'signed' }),
  );
  // `beforeEach` has already run, so the empty list would otherwise still apply to the caller's
  // transaction, and no signature would be requested.
  await setRequiredSteps();
  // The algorithm is null because Ed25519 takes no separate digest.
  return (text: string) => sign(null, Buffer.from(text), privateKey).toString('base64');
};

test('an on-chain transfer is sent after a signature, which is requested again after a wrong one', async () => {
  const signText = await bindDeviceKey();
  // The first signature is for the wrong action.
  const usages = ['trelm_swap', 'trelm_transfer'];
  const requestPasskey = vi.fn<NonNullable<SessionParams['requestPasskey']>>(({ verify, paramData }) => {
    // The signed text joins seven values in this order with "|". Only the first differs between
    // the attempts: "trelm_swap", which is rejected, then "trelm_transfer".
    const { type, txn_id, user_id, nonce } = paramData;
    // "app" is the client id of `hmAccount`, and "phone" its device id.
    const text = [usages.shift(), type, txn_id, user_id, 'app', 'phone', nonce].join('|');
    verify({ biometric_signature: signText(text) });
  });
  // `biometricKeyMd5` is the value under which `bindDeviceKey` has bound the key, and
  // `enablePasskey` keeps the server from being asked for codes instead.
  const params = createParams({ requestPasskey, enablePasskey: true, biometricKeyMd5: 'this phone' });
  const result = await outcome<string>(params, (sessionParams) =>
    new TrelmTransferSession(sessionParams).start(smallWithdrawal, {}, ({ txn_id }) =>
      of(`sent with ${txn_id}`),
    ),
  );
  // The second call, whose signature was right. The transfer has to carry the id of the
  // transaction shown there.
  const { verifyTypes, paramData } = requestPasskey.mock.calls[1]![0];
  expect(result).toBe(`sent with ${String(paramData.txn_id)}`);
  expect(verifyTypes).toEqual(['verify_FaceId']);
});

test('sets the anti-phishing code with a verified transaction', async () => {
  const params = createParams({ requestVerifyData: typeCode() });
  await outcome(params, (sessionParams) =>
    new AntiPhishingSession(sessionParams).start({ code: 'bluebird' }),
  );
  // Reads the code back from the server, so the test doesn't rely on the session's own result.
  expect(await firstValueFrom(AccountService.getAntiPhishing())).toEqual({ data: 'bluebird' });
});

// The server writes captchas of these transactions as "captcha", so "Captcha" is none.
test('changes of keys recognise captchas in lower case only', async () => {
  await setRequiredSteps([['Captcha']]);
  const requestGtCaptcha = vi.fn();
  // Replaces the removal, so no passkey named "credential" has to exist.
  const removePasskey = vi.spyOn(hmAccount, 'removePasskey').mockResolvedValue('removed');
  const params = createParams({ requestGtCaptcha });
  expect(
    await outcome(params, (sessionParams) => new PasskeyDeleteSession(sessionParams).start('credential')),
  ).toBe('removed');
  // The step is skipped rather than failed: "Captcha" isn't recognised here, and the removal still
  // follows.
  expect(requestGtCaptcha).not.toHaveBeenCalled();
  expect(removePasskey.mock.calls[0]?.[0]).toMatchObject({ credential_id: 'credential', bzdata: 'risk' });
});

test('binds an authenticator after the existing verification codes', async () => {
  // Created once, outside the callback, so that a repeated request would reuse the mail that was
  // sent.
  const code = typeCode();
  const params = createParams({
    requestVerifyData: (step) => {
      // Uses the sandbox's clock, as the code depends on the time and has to match what the server
      // expects.
      if (step.transaction) void code(step);
      // The last step has no transaction: it asks for the first code of the new authenticator.
      else step.verify({ verify_otp: authenticatorCode(String(step.paramData.secret), sandbox.clock.now()) });
    },
  });
  await outcome(params, (sessionParams) => new BindOtpSessionV3(sessionParams).start(account));
  expect(await firstValueFrom(AccountService.getOtpState())).toBe('BOUND');
});
