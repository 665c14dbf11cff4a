import { firstValueFrom, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { isTimeOutError } from '@/account/errors/accountFailure';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { syncServerTime } from '@/network/clock/now';
import { day, hour, minute } from '@/network/clock/spans';
import { Log } from '@/network/log/Log';
import { type HttpRequest, httpClient } from '@/platform/connection/httpClient';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { demoSignIn } from '../../../sandbox/account/accounts';
import { authenticatorCode } from '../../../sandbox/account/authenticator';
import { answerAsPerson } from './answerAsPersonForTests';
import { HMAccount } from './HMAccount';
import { HMAccountTokenStorageImpl } from './HMAccountTokenStorageImpl';

const sandbox = accountServersForTests({});

const createClient = () =>
  new HMAccount({ clientId: 'app', deviceId: 'phone', host: `${sandbox.origin}/accountServiceHost` });

const person = (account: string, passwords: string[], wrongCodes?: string[]) =>
  answerAsPerson({ origin: sandbox.origin, account, passwords, wrongCodes });

const signInAsDemo = async (passwords = [demoSignIn.password], wrongCodes?: string[]) => {
  const client = createClient();
  const { handler, steps } = person(demoSignIn.account, passwords, wrongCodes);
  await client.login({ account: demoSignIn.account }, handler);
  return { client, steps };
};

/** What every request carried, and where it went. */
const watchRequests = () => {
  const sent: string[] = [];
  const { request } = httpClient;
  vi.spyOn(httpClient, 'request').mockImplementation((options: HttpRequest) => {
    sent.push(`${options.url} ${String(options.data)}`);
    return request(options);
  });
  return sent;
};

test('a new user signs up, restarts the app and is still signed in; no secret leaves the phone or is left lying', async () => {
  const [account, password] = ['Ann@mail.test', 'Correct horse 1'];
  const client = createClient();
  const { handler, steps } = person(account, [password], ['000000']);
  const sent = watchRequests();
  await client.register({ account, account_type: 'email' }, handler);
  expect(steps.map(({ require, verify_failed }) => [require, verify_failed?.code])).toEqual([
    [['email_code'], undefined],
    [['email_code'], -4209],
    [['password_secret'], undefined],
  ]);

  const restarted = createClient();
  restarted.tokenStorate = await HMAccountTokenStorageImpl.getTokenStorage();
  expect(await restarted.getUserInfo()).toMatchObject({
    accounts: [{ account, account_type: 'email', account_info_tag: 'master' }],
  });

  const { token } = await restarted.getAccessToken();
  const logged = JSON.stringify(Log.lines());
  const stored = keyValueStore.keys().map((key) => keyValueStore.get(key));
  expect(sent.join()).not.toContain(password);
  expect(logged + stored.join()).not.toContain(token);

  await expect(
    createClient().register({ account: account.toLowerCase() }, person(account, ['']).handler),
  ).rejects.toMatchObject({ code: -2003 });
});

test('a wrong password ends the sign-in, a wrong code only repeats its step', async () => {
  await expect(signInAsDemo(['wrong'])).rejects.toMatchObject({ code: -4201, data: { un_used: 4 } });
  const { client, steps } = await signInAsDemo([demoSignIn.password], ['000000']);
  expect(steps.map(({ require, verify_failed }) => [require?.join(), verify_failed?.code])).toEqual([
    ['verify_password', undefined],
    ['email_code', undefined],
    ['email_code', -4209],
  ]);
  expect(await client.getUserInfo()).toMatchObject({ nickname: 'Demo' });
});

test('the fifth wrong answer locks the account for half an hour', async () => {
  for (let left = 4; left > 0; left -= 1)
    await expect(signInAsDemo(['wrong'])).rejects.toMatchObject({ data: { un_used: left } });
  const locked = { code: -109907, data: { un_used: 0, incr_ex: 1800 } };
  await expect(signInAsDemo(['wrong'])).rejects.toMatchObject(locked);
  await expect(signInAsDemo()).rejects.toMatchObject({ code: -109907 });
  sandbox.clock.shift(1_800_000);
  await signInAsDemo();
});

test('whoever takes too long for a step must begin again', async () => {
  const { handler } = person(demoSignIn.account, [demoSignIn.password]);
  const signIn = createClient().login({ account: demoSignIn.account }, (step, done, fail) => {
    sandbox.clock.shift(16 * minute);
    handler(step, done, fail);
  });
  await expect(signIn).rejects.toSatisfy(isTimeOutError);
});

test('an authenticator is bound, asked for at the next sign-in, and taken off when it is lost', async () => {
  const { client } = await signInAsDemo();
  const { account } = demoSignIn;
  const codes = person(account, []).handler;
  await client.bindOTPV2({ account }, (step, done, fail) => {
    if (!step.require?.includes('otp_code')) codes(step, done, fail);
    else {
      const { secret } = step.data as { secret: string };
      done({ verify_otp: authenticatorCode(secret, sandbox.clock.now()) });
    }
  });
  sandbox.clock.shift(61_000);
  const { steps } = await signInAsDemo([demoSignIn.password]);
  expect(steps.at(-1)?.require).toEqual(['verify_otp']);

  sandbox.clock.shift(61_000);
  await createClient().resetOtpV2({ account }, person(account, [demoSignIn.password]).handler);
  sandbox.clock.shift(61_000);
  expect((await signInAsDemo()).steps).toHaveLength(2);
});

test('a forgotten password is replaced, and signs out every device', async () => {
  const [account, password] = ['+81 90-1234-5678', 'first one'];
  const client = createClient();
  const signUp = { account, account_type: 'phone_number' };
  await client.register(signUp, person(account, [password]).handler);
  sandbox.clock.shift(61_000);
  await createClient().forgetPassword({ account }, person(account, ['second one']).handler);
  await expect(client.getUserInfo()).rejects.toMatchObject({ code: -16202 });
  sandbox.clock.shift(61_000);
  await expect(client.login({ account }, person(account, [password]).handler)).rejects.toMatchObject({
    code: -4201,
  });
  await client.login({ account }, person(account, ['second one']).handler);
});

test('requests that wait for one renewal share it; an expired sign-in is told', async () => {
  const { client } = await signInAsDemo();
  const first = await client.getAccessToken();
  expect(await client.getAccessToken()).toEqual(first);

  syncServerTime(sandbox.clock.now() + hour);
  const sent = watchRequests();
  const renewed = await Promise.all([client.getAccessToken(), client.getAccessToken()]);
  expect(renewed[0]).toEqual(renewed[1]);
  expect(renewed[0]).not.toEqual(first);
  expect(sent).toHaveLength(1);

  sandbox.clock.shift(31 * day);
  await expect(client.getAccessToken({ isRenewed: true })).rejects.toMatchObject({ code: -16202 });
});

test('a token whose end is not told is renewed now and then, not for each request', async () => {
  await sandbox.turn('answers', { kind: 'noFigures' });
  const { client } = await signInAsDemo();
  const first = await client.getAccessToken();
  expect(await client.getAccessToken()).toEqual(first);
  syncServerTime(sandbox.clock.now() + 600_000);
  expect(await client.getAccessToken()).not.toEqual(first);
  await sandbox.turn('answers', { kind: 'asEver' });
});

test('an address is known for what it is, also where the servers have a new word for its kind', async () => {
  const { client } = await signInAsDemo();
  await sandbox.turn('answers', { kind: 'newWords' });
  const { accounts } = await client.getUserInfo();
  await sandbox.turn('answers', { kind: 'asEver' });
  expect(accounts).toMatchObject([{ account: demoSignIn.account, account_type: 'email' }]);
});

const signUpOn = async (client: HMAccount, account: string) => {
  await client.register({ account, account_type: 'email' }, person(account, ['Correct horse 1']).handler);
  return await client.getAccessToken();
};

test('a renewal that ends after the sign-out brings nobody back', async () => {
  const { client } = await signInAsDemo();
  const renewal = client.getAccessToken({ isRenewed: true });
  await client.tokenManager.clear();
  await expect(renewal).rejects.toMatchObject({ message: 'UnAuthorized' });
  expect(client.tokenStorate.getToken('access')).toBeNull();
});

test('what a user has asked for does not go on with the tokens of the next one', async () => {
  const { client } = await signInAsDemo();
  const { request } = httpClient;
  const next = new Subject<void>();
  vi.spyOn(httpClient, 'request').mockImplementation(async (options: HttpRequest) => {
    if (/refresh_token|logout/.test(options.url)) await firstValueFrom(next);
    return request(options);
  });
  const asked = client.getAccessToken({ isRenewed: true });
  const leaving = client.logout();
  const token = await signUpOn(client, 'next@mail.test');
  next.next();
  await expect(asked).rejects.toMatchObject({ message: 'UnAuthorized' });
  await leaving;
  expect(await client.getAccessToken()).toEqual(token);
});

test('of two sign-ins at once, the late one changes nothing', async () => {
  const client = createClient();
  const { handler } = person(demoSignIn.account, [demoSignIn.password]);
  let token: unknown;
  const late = client.login({ account: demoSignIn.account }, async (step, done, fail) => {
    token ??= await signUpOn(client, 'quick@mail.test');
    handler(step, done, fail);
  });
  await expect(late).rejects.toThrow('quicker');
  expect(await client.getAccessToken()).toEqual(token);
});

test('sign-out clears the phone also when the server fails; only that of all devices tells so', async () => {
  sandbox.faults.add({ path: '/accountServiceHost/account/logout', kind: 'serverError', times: 2 });
  const { client } = await signInAsDemo();
  expect(await client.logout()).toEqual({});
  expect(client.tokenStorate.getToken('refresh')).toBeNull();
  sandbox.clock.shift(61_000);
  const { client: other } = await signInAsDemo();
  await expect(other.logout_all()).rejects.toMatchObject({ code: -99900 });
  expect(other.tokenStorate.getToken('refresh')).toBeNull();
});

test('tokens of an earlier version move out of the plain store', async () => {
  const access = { use: 'access', token: 'old', expireAt: 1 };
  keyValueStore.set('local/KEY_ACCOUNT_TOKEN', JSON.stringify({ access, refresh: null }));
  expect((await HMAccountTokenStorageImpl.getTokenStorage()).getToken('access')).toEqual(access);
  expect(keyValueStore.get('local/KEY_ACCOUNT_TOKEN')).toBeUndefined();
  expect((await HMAccountTokenStorageImpl.getTokenStorage()).getToken('access')).toEqual(access);
});
