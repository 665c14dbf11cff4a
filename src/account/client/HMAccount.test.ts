/*
 * Runs `HMAccount` against the account servers of the sandbox, from sign-up to sign-out. The
 * client passes each step that the server requires to a handler; the one from `createUser` answers
 * like a user and records the steps, which the tests then compare. Two clocks matter:
 * `sandbox.clock.shift` moves the time of the servers, `syncServerTime` the time that the client
 * assumes. Some tests hold back or drop requests to check what remains in the token storage when
 * responses come late or not at all.
 */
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
import { answerAsUser } from './answerAsUserForTests';
import { HMAccount } from './HMAccount';
import { HMAccountTokenStorageImpl } from './HMAccountTokenStorageImpl';
import { unconfirmedSignOuts } from './unconfirmedSignOuts';

// `{}` replaces the default dependencies, which contain a token of the demo user: these tests sign in themselves.
const sandbox = accountServersForTests({});

/**
 * Each call makes a separate client with the same client and device id, so that two of them can
 * stand for one app before and after a restart.
 */
const createClient = () =>
  new HMAccount({ clientId: 'app', deviceId: 'phone', host: `${sandbox.origin}/accountServiceHost` });

/**
 * Simulates a user who answers the steps of a session. Enters `wrongCodes` before the correct ones, and `passwords` one after the
 * other. Doesn't register the account.
 */
const createUser = (account: string, passwords: string[], wrongCodes?: string[]) =>
  answerAsUser({ origin: sandbox.origin, account, passwords, wrongCodes });

/**
 * With the default arguments the sign-in succeeds. With a wrong password `login` rejects, so
 * callers get neither a client nor the steps.
 */
const signInAsDemo = async (passwords = [demoSignIn.password], wrongCodes?: string[]) => {
  const client = createClient();
  const { handler, steps } = createUser(demoSignIn.account, passwords, wrongCodes);
  await client.login({ account: demoSignIn.account }, handler);
  return { client, steps };
};

/** Records the URL and body of each request. */
const watchRequests = () => {
  const requests: string[] = [];
  // Read before the spy replaces it: read inside the mock, `request` would be the mock itself,
  // which would call itself endlessly.
  const { request } = httpClient;
  vi.spyOn(httpClient, 'request').mockImplementation((options: HttpRequest) => {
    requests.push(`${options.url} ${String(options.data)}`);
    return request(options);
  });
  // The array keeps growing after the return. It contains only requests sent since this call.
  return requests;
};

test('a new user signs up and is still signed in after a restart, without leaking secrets', async () => {
  // The capital letter matters for the end of the test, where the same address in lower case must
  // count as taken.
  const [account, password] = ['Ann@mail.test', 'Correct horse 1'];
  const client = createClient();
  const { handler, steps } = createUser(account, [password], ['000000']);
  const requests = watchRequests();
  await client.register({ account, account_type: 'email' }, handler);
  // -4209: the code is wrong.
  expect(steps.map(({ require, verify_failed }) => [require, verify_failed?.code])).toEqual([
    [['email_code'], undefined],
    [['email_code'], -4209],
    [['password_secret'], undefined],
  ]);

  // Simulates the restart: nothing is handed over from the first client, so the tokens must come
  // from the persistent storage.
  const restarted = createClient();
  restarted.tokenStorate = await HMAccountTokenStorageImpl.getTokenStorage();
  expect(await restarted.getUserInfo()).toMatchObject({
    accounts: [{ account, account_type: 'email', account_info_tag: 'master' }],
  });

  const { token } = await restarted.getAccessToken();
  const logged = JSON.stringify(Log.lines());
  const stored = keyValueStore.keys().map((key) => keyValueStore.get(key));
  // Covers URLs and bodies, as `watchRequests` records no headers.
  expect(requests.join()).not.toContain(password);
  expect(logged + stored.join()).not.toContain(token);

  // -2003: the account exists already.
  await expect(
    createClient().register({ account: account.toLowerCase() }, createUser(account, ['']).handler),
  ).rejects.toMatchObject({ code: -2003 });
});

test('a wrong password ends the sign-in, a wrong code only repeats its step', async () => {
  // -4201: the password is wrong. `un_used` is the number of remaining attempts.
  await expect(signInAsDemo(['wrong'])).rejects.toMatchObject({ code: -4201, data: { un_used: 4 } });
  // One wrong code gives three steps: the password, the code, and the code again, this time with
  // the reason in `verify_failed`. The session itself goes on.
  const { client, steps } = await signInAsDemo([demoSignIn.password], ['000000']);
  expect(steps.map(({ require, verify_failed }) => [require?.join(), verify_failed?.code])).toEqual([
    ['verify_password', undefined],
    ['email_code', undefined],
    ['email_code', -4209],
  ]);
  expect(await client.getUserInfo()).toMatchObject({ nickname: 'Demo' });
});

// The loop uses up four attempts, with 4, 3, 2 and 1 left. The fifth wrong password, after the
// loop, locks the account.
test('locks the account for half an hour after five wrong passwords', async () => {
  for (let attemptsLeft = 4; attemptsLeft > 0; attemptsLeft -= 1)
    await expect(signInAsDemo(['wrong'])).rejects.toMatchObject({ data: { un_used: attemptsLeft } });
  // -109907: the account is locked, for `incr_ex` seconds.
  const locked = { code: -109907, data: { un_used: 0, incr_ex: 1800 } };
  await expect(signInAsDemo(['wrong'])).rejects.toMatchObject(locked);
  // While the account is locked, even the correct password is refused.
  await expect(signInAsDemo()).rejects.toMatchObject({ code: -109907 });
  // The 1800 seconds of `incr_ex`, in milliseconds.
  sandbox.clock.shift(1_800_000);
  // Needs no `expect`: a rejected sign-in would fail the test.
  await signInAsDemo();
});

test('a sign-in expires if a step takes too long', async () => {
  const { handler } = createUser(demoSignIn.account, [demoSignIn.password]);
  // Moves the clock between the arrival of a step and its answer, so that the answer reaches a
  // session that has already ended.
  const signIn = createClient().login({ account: demoSignIn.account }, (step, done, fail) => {
    // Sessions end after 15 minutes.
    sandbox.clock.shift(16 * minute);
    handler(step, done, fail);
  });
  await expect(signIn).rejects.toSatisfy(isTimeOutError);
});

test('binds an authenticator, requires it at the next sign-in, and resets it', async () => {
  const { client } = await signInAsDemo();
  const { account } = demoSignIn;
  // Needs no password, as the user is signed in already: this handler only answers the steps that
  // ask for sent codes.
  const codes = createUser(account, []).handler;
  await client.bindOTPV2({ account }, (step, done, fail) => {
    if (!step.require?.includes('otp_code')) codes(step, done, fail);
    else {
      // The step that asks for "otp_code" also delivers the new secret. Its answer goes under
      // another name, `verify_otp`.
      const { secret } = step.data as { secret: string };
      // The code depends on the time, so it is computed for the clock of the sandbox, which may
      // differ from the real one.
      done({ verify_otp: authenticatorCode(secret, sandbox.clock.now()) });
    }
  });
  // The sandbox sends another code to the same address only after a minute.
  sandbox.clock.shift(61_000);
  const { steps } = await signInAsDemo([demoSignIn.password]);
  expect(steps.at(-1)?.require).toEqual(['verify_otp']);

  sandbox.clock.shift(61_000);
  // A new client without tokens: the reset works for users who can't sign in, and relies on the
  // password and a sent code.
  await createClient().resetOtpV2({ account }, createUser(account, [demoSignIn.password]).handler);
  sandbox.clock.shift(61_000);
  // Only password and email code: the authenticator isn't required any more.
  expect((await signInAsDemo()).steps).toHaveLength(2);
});

test('a password reset signs out all devices', async () => {
  const [account, password] = ['+81 90-1234-5678', 'first one'];
  const client = createClient();
  const signUp = { account, account_type: 'phone_number' };
  await client.register(signUp, createUser(account, [password]).handler);
  sandbox.clock.shift(61_000);
  // Resets the password on a second client, so that the first one still holds its tokens and
  // learns only from the server that they have ended.
  await createClient().forgetPassword({ account }, createUser(account, ['second one']).handler);
  // -16202: the sign-in has expired.
  await expect(client.getUserInfo()).rejects.toMatchObject({ code: -16202 });
  sandbox.clock.shift(61_000);
  await expect(client.login({ account }, createUser(account, [password]).handler)).rejects.toMatchObject({
    code: -4201,
  });
  // Needs no further shift of the clock: the attempt above failed at the password, before a code
  // was sent.
  await client.login({ account }, createUser(account, ['second one']).handler);
});

test('parallel requests share one token renewal, and an expired sign-in is reported', async () => {
  const { client } = await signInAsDemo();
  const firstToken = await client.getAccessToken();
  expect(await client.getAccessToken()).toEqual(firstToken);

  // The access token has expired by now.
  syncServerTime(sandbox.clock.now() + hour);
  // Starts after the sign-in, so that only requests for the renewal are counted.
  const requests = watchRequests();
  // Both calls start before a response can arrive. The second one must join the renewal in
  // progress: one request, and the same token for both.
  const renewedTokens = await Promise.all([client.getAccessToken(), client.getAccessToken()]);
  expect(renewedTokens[0]).toEqual(renewedTokens[1]);
  expect(renewedTokens[0]).not.toEqual(firstToken);
  expect(requests).toHaveLength(1);

  // The refresh token has expired too.
  sandbox.clock.shift(31 * day);
  // `mustRenew` makes the client ask the server, which refuses the old refresh token.
  await expect(client.getAccessToken({ mustRenew: true })).rejects.toMatchObject({ code: -16202 });
});

test('renews a token without an expiry time regularly, but not for each request', async () => {
  // 'missingNumbers' omits optional numbers from all responses, here the expiry time. 'unchanged' ends the simulation.
  await sandbox.simulate('responses', { kind: 'missingNumbers' });
  // Signs in after the simulation has started, as the token must arrive without its expiry time.
  const { client } = await signInAsDemo();
  const firstToken = await client.getAccessToken();
  expect(await client.getAccessToken()).toEqual(firstToken);
  // Such tokens are used for only five minutes.
  syncServerTime(sandbox.clock.now() + 600_000);
  // Ten minutes have passed, twice the time for which such a token is used.
  expect(await client.getAccessToken()).not.toEqual(firstToken);
  await sandbox.simulate('responses', { kind: 'unchanged' });
});

test('derives the account type from the address if the server sends an unknown one', async () => {
  const { client } = await signInAsDemo();
  // Replaces all enum values of the responses by unknown ones.
  await sandbox.simulate('responses', { kind: 'unknownValues' });
  // Requested only after a normal sign-in, so that the unknown values affect just this response.
  // It contains no known account type, so "email" can only come from the address.
  const { accounts } = await client.getUserInfo();
  await sandbox.simulate('responses', { kind: 'unchanged' });
  expect(accounts).toMatchObject([{ account: demoSignIn.account, account_type: 'email' }]);
});

/** Registers another user on the same client, and returns their token. */
const signUpOn = async (client: HMAccount, account: string) => {
  // Replaces the tokens of the user who was signed in on this client.
  await client.register({ account, account_type: 'email' }, createUser(account, ['Correct horse 1']).handler);
  return await client.getAccessToken();
};

test('a token renewal that finishes after the sign-out does not sign the user in again', async () => {
  const { client } = await signInAsDemo();
  // `mustRenew` requests a new token although the stored one is still valid.
  const renewal = client.getAccessToken({ mustRenew: true });
  // Runs while the renewal is still pending. Awaiting the renewal first would leave nothing to
  // test.
  await client.tokenManager.clear();
  await expect(renewal).rejects.toMatchObject({ message: 'UnAuthorized' });
  // The late response must not write its tokens back into the cleared storage.
  expect(client.tokenStorate.getToken('access')).toBeNull();
});

test("pending requests of a user fail instead of using the next user's tokens", async () => {
  const { client } = await signInAsDemo();
  const { request } = httpClient;
  // Holds back the renewal and the sign-out until the next user has signed up.
  const next = new Subject<void>();
  // Other requests pass at once, as the sign-up of the next user needs them.
  vi.spyOn(httpClient, 'request').mockImplementation(async (options: HttpRequest) => {
    if (/refresh_token|logout/.test(options.url)) await firstValueFrom(next);
    return request(options);
  });
  const pendingToken = client.getAccessToken({ mustRenew: true });
  const signOut = client.logout();
  const token = await signUpOn(client, 'next@mail.test');
  // A `Subject` doesn't repeat values for late subscribers, so both requests must be waiting by
  // now. A request held back later would wait forever.
  next.next();
  await expect(pendingToken).rejects.toMatchObject({ message: 'UnAuthorized' });
  await signOut;
  // The sign-out of the first user has finished only now, and must not have removed the tokens of
  // the second.
  expect(await client.getAccessToken()).toEqual(token);
});

test('the slower of two simultaneous sign-ins fails and changes nothing', async () => {
  const client = createClient();
  const { handler } = createUser(demoSignIn.account, [demoSignIn.password]);
  let token: unknown;
  const slowSignIn = client.login({ account: demoSignIn.account }, async (step, done, fail) => {
    // `??=` signs up the other user in the first step only. This sign-up is complete before the
    // slow sign-in gets its first answer.
    token ??= await signUpOn(client, 'quick@mail.test');
    handler(step, done, fail);
  });
  await expect(slowSignIn).rejects.toThrow('quicker');
  expect(await client.getAccessToken()).toEqual(token);
});

/** Simulates an attacker who has copied the tokens of a sign-in. */
const copySignIn = async (client: HMAccount) => {
  const thief = createClient();
  thief.tokenStorate = new HMAccountTokenStorageImpl({
    access: client.tokenStorate.getToken('access'),
    refresh: client.tokenStorate.getToken('refresh'),
  });
  // Proves that the copied tokens work. If they fail later, the server has ended the sign-in, as
  // clearing the client's storage doesn't touch this copy.
  expect(await thief.isSignedIn()).toBe(true);
  return thief;
};

test('a sign-out without a connection is repeated until the server has ended the sign-in', async () => {
  const { client } = await signInAsDemo();
  const thief = await copySignIn(client);
  // Drops only the first request, so that a repetition gets through.
  sandbox.faults.add({ path: '/accountServiceHost/account/logout', kind: 'drop', times: 1 });
  // Succeeds although its request was dropped: the user is signed out here at once, and the server
  // is told later.
  expect(await client.logout()).toEqual({});
  expect(client.tokenStorate.getToken('refresh')).toBeNull();
  // The repetition runs in the background, so its effect is polled, here for at most 8 seconds
  // instead of the default from `setup.ts`.
  await vi.waitFor(async () => expect(await thief.isSignedIn()).toBe(false), 8000);
  await vi.waitFor(() => expect(unconfirmedSignOuts.read()).toEqual([]));
});

test('the next start repeats it with an order that contains no token', async () => {
  const { client } = await signInAsDemo();
  const thief = await copySignIn(client);
  // Must be read before `logout`, which clears the storage.
  const refreshToken = client.tokenStorate.getToken('refresh')?.token ?? '';
  // The first client never reaches the server again, as if the app had been closed.
  sandbox.faults.add({ path: '/accountServiceHost/account/logout', kind: 'drop' });
  await client.logout();
  expect(unconfirmedSignOuts.read()).toHaveLength(1);
  expect(
    keyValueStore
      .keys()
      .map((key) => keyValueStore.get(key))
      .join(),
  ).not.toContain(refreshToken);
  expect(await thief.isSignedIn()).toBe(true);
  // Stands for the next start of the app: a new client that finds the order in the persistent
  // store and has no tokens of the old sign-in.
  await createClient().repeatEarlierLogouts();
  expect(await thief.isSignedIn()).toBe(false);
  expect(unconfirmedSignOuts.read()).toEqual([]);
  sandbox.faults.clear();
});

test('signing out all devices reports a failure, and clears this one', async () => {
  sandbox.faults.add({ path: '/accountServiceHost/account/logout_all', kind: 'serverError', times: 1 });
  const { client: other } = await signInAsDemo();
  // -99900: the request has failed without a valid response.
  await expect(other.logout_all()).rejects.toMatchObject({ code: -99900 });
  expect(other.tokenStorate.getToken('refresh')).toBeNull();
});

test('moves tokens of earlier versions out of the plain store', async () => {
  // Has expired long ago, but must be moved unchanged all the same.
  const access = { use: 'access', token: 'old', expireAt: 1 };
  keyValueStore.set('local/KEY_ACCOUNT_TOKEN', JSON.stringify({ access, refresh: null }));
  // The first call moves the tokens and removes the old entry. The second one, below, can
  // therefore find them only in the new place.
  expect((await HMAccountTokenStorageImpl.getTokenStorage()).getToken('access')).toEqual(access);
  expect(keyValueStore.get('local/KEY_ACCOUNT_TOKEN')).toBeUndefined();
  expect((await HMAccountTokenStorageImpl.getTokenStorage()).getToken('access')).toEqual(access);
});
