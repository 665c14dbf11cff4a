/*
 * Tests the HTTP client against a sandbox server whose echo endpoint answers with what it
 * received: tokens, query, body and the secret that fits the signature. Dependencies such as
 * tokens and signing are replaced for each test, and faults added to the sandbox make requests
 * fail in a chosen way. Spies on `httpClient.request` count what really reaches the transport,
 * which shows whether a request was repeated, cancelled or held back. The central rule is that
 * queries may be repeated, while changes are only sent again after a clear rejection.
 */
import { firstValueFrom, of, Subject } from 'rxjs';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { now, syncServerTime } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { hmac } from '@/network/crypto/hmac';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency, TradingTokens } from '@/network/dependency/TradeDependency';
import { notifyUserChange } from '@/network/user/userChange';
import { httpClient } from '@/platform/connection/httpClient';
import { demoAccount, environmentSecret } from '../../../sandbox/core/demoAccount';
import type { Fault } from '../../../sandbox/core/faults';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { AuthType } from './AuthType';
import { Network } from './Network';
import type { RequestOptions } from './RequestOptions';
import { getRiskControlRule } from './riskData';

let sandbox: Sandbox;
/**
 * `of` emits at once, so requests get their tokens without delay. Tests spread this object and
 * replace single members, for example by a `Subject` that holds a token back.
 */
const signedIn: Partial<TradeDependency> = {
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
  // Signs the header "X-Signature" with the key of the build ("for the environment").
  calcEnvSign: (text) => of(hmac(text, environmentSecret)),
  getRequestRiskControlConfigRule: getRiskControlRule,
};
beforeAll(async () => {
  sandbox = await startSandbox();
});
// Runs before each test, as many of them replace dependencies, and these would otherwise stay in
// use for the next one.
beforeEach(() => setDependenciesForTests(sandbox.origin, signedIn));
// Faults without `times` stay active until they are cleared, so one left behind would break the
// tests that follow.
afterEach(() => {
  vi.useRealTimers();
  sandbox.faults.clear();
});
afterAll(() => sandbox.close());

const url = (path = '/x') => `${sandbox.origin}/echo${path}`;
const get = (options: Partial<RequestOptions> = {}) =>
  firstValueFrom(Network.get({ url: url(), ...options }));
const post = (options: Partial<RequestOptions> = {}) =>
  firstValueFrom(Network.post({ url: url(), ...options }));

// Several tokens are sent in this order: access, spot, swap, trader. Missing ones are empty. The trader secret signs requests with
// a trader token but no spot token, the spot secret all others.
test.each([
  [AuthType.None, [''], 'spot'],
  [AuthType.Access, ['access'], 'spot'],
  [AuthType.Spot, ['spot'], 'spot'],
  [AuthType.Trader, ['trader'], 'trader'],
  [AuthType.AccessAndSpot, ['access', 'spot', '', ''], 'spot'],
  [AuthType.AccessAndTrader, ['access', '', '', 'trader'], 'trader'],
  [AuthType.FullToken, ['access', 'spot', 'swap', 'trader'], 'spot'],
])(
  'auth type %s sends the tokens %j, and signs with the secret of the %s token',
  async (authType, tokens, signer) => {
    // Contains characters that encoders treat differently, such as the space, the apostrophe and
    // "é". The signature only fits if the client signs exactly the encoding that it sends.
    const data = { coin: 'BTC', note: "a b&c:$,é'" };
    expect(await get({ authType, data, signature: true })).toMatchObject({ tokens, signer, query: data });
    expect(await post({ authType, data, signature: true })).toMatchObject({ tokens, signer, body: data });
  },
);

// In each of these cases, the text that is signed could easily differ from the one that is sent:
// by added parameters, by escaping in the address, or by the format of the body.
test.each<[string, () => Promise<unknown>]>([
  ['a GET', () => get({ data: { a: 1 }, signature: true, needRiskSignature: true })],
  ['an address that is not escaped', () => get({ url: url("/é b'?q=ö"), signature: true })],
  [
    'a body of another JSON type',
    () =>
      post({
        data: { a: 1 },
        signature: true,
        headers: { 'Content-Type': 'application/json;charset=UTF-8' },
      }),
  ],
])('signs %s as it is sent', async (name, request) => {
  // `isFromTrustedPhone`: the header "X-Signature" is valid. Only the GET request asks for one.
  expect(await request()).toMatchObject({ signer: 'spot', isFromTrustedPhone: name === 'a GET' });
});

// A parameter of the request wins over the common one, whether it stands in the data or already in
// the address.
test('adds common parameters unless the request already has them', async () => {
  expect(await get({ data: { a: 1 } })).toMatchObject({ query: { client_id: 'test', a: '1' } });
  expect(await get({ data: { client_id: 'own' } })).toMatchObject({ query: { client_id: 'own' } });
  expect(await get({ url: url('/x?client_id=other') })).toMatchObject({ query: { client_id: 'other' } });
});

test('signs each order for the environment, and adds risk data every five minutes', async () => {
  // Only the date is fake. Real timers keep running, so the requests can complete as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Only this path has a rule for device data: see `riskData.ts`.
  const order = { url: url('/apis/fapi/v2/order'), data: { side: 'buy' } };

  expect(await post(order)).toMatchObject({ isFromTrustedPhone: true, body: { bzdata: 'device data' } });
  expect(await post(order)).toMatchObject({ isFromTrustedPhone: true, body: { side: 'buy' } });
  // `toMatchObject` ignores additional members, so the absence of device data needs a check of its
  // own.
  expect(await post(order)).not.toHaveProperty('body.bzdata');
  expect(await post({ ...order, data: { bzdata: 'own' } })).toMatchObject({ body: { bzdata: 'own' } });
  // 301 seconds are just beyond the interval of five minutes, or 300 seconds.
  vi.setSystemTime(Date.now() + 301_000);
  expect(await post(order)).toMatchObject({ body: { bzdata: 'device data' } });
});

test('sends no signature header if the build has no key to sign with', async () => {
  setDependenciesForTests(sandbox.origin, { ...signedIn, calcEnvSign: () => of('') });
  const request = vi.spyOn(httpClient, 'request');
  await post({ needRiskSignature: true });
  expect(request.mock.calls[0]?.[0].headers).not.toHaveProperty('X-Signature');
});

test('sends no trading request without a signed-in user', async () => {
  // Without the second argument, there is no signed-in user. The spy shows that the request fails
  // before it reaches the transport, not by an answer of the server.
  setDependenciesForTests(sandbox.origin);
  const request = vi.spyOn(httpClient, 'request');
  await expect(get({ authType: AuthType.Spot })).rejects.toMatchObject({ message: 'trade_unAuthorized' });
  expect(request).not.toHaveBeenCalled();
});

test.each<[Omit<Fault, 'path'>, object]>([
  [{ kind: 'serverError' }, { code: 500, message: 'Internal server error' }],
  [
    { kind: 'errorCode', code: -42 },
    { code: -42, message: 'sandbox error -42' },
  ],
  // 3841 is the code for malformed responses.
  [{ kind: 'brokenJson' }, { code: 3841 }],
  [{ kind: 'emptyBody' }, { code: 3841 }],
  [{ kind: 'drop' }, { code: expect.stringMatching(/ERR_NETWORK|ECONNRESET/) }],
])('%o ends with an error record', async (fault, error) => {
  sandbox.faults.add({ path: '/echo', ...fault });
  await expect(get()).rejects.toMatchObject(error);
});

// `unsubscribe` follows immediately, and the calls are checked without waiting, so each request
// has to start synchronously on subscription. The list follows the order of the loop: only the GET
// request is aborted. Aborting a change wouldn't undo it on the server.
test('cancels queries when they are unsubscribed, but not changes', async () => {
  const request = vi.spyOn(httpClient, 'request');
  for (const ask of [Network.get, Network.post, Network.delete$])
    ask({ url: url() }).subscribe().unsubscribe();
  expect(request.mock.calls.map(([{ signal }]) => signal?.aborted)).toEqual([true, false, false]);
});

/** Lets the next `count` requests time out quickly. Later ones have the normal timeout. */
const loseAnswers = (count: number) => {
  // Taken before the spy replaces it, as the mock calls the real function. Calling
  // `httpClient.request` in the mock would call the mock itself.
  const { request } = httpClient;
  let left = count;
  sandbox.faults.add({ path: '/echo', kind: 'timeout' });
  return vi.spyOn(httpClient, 'request').mockImplementation((options) => {
    left -= 1;
    // With a count of 2, `left` is 1, then 0, and both requests time out. The third makes it -1,
    // which removes the fault before the request is sent. `Infinity` stays `Infinity`, so no
    // request succeeds.
    if (left < 0) sandbox.faults.clear();
    return request({ ...options, timeout: left < 0 ? undefined : 50 });
  });
};

test('repeats queries up to three times after a timeout, but not changes', async () => {
  loseAnswers(2);
  expect(await get()).toMatchObject({ method: 'GET' });
  // Has to happen before `loseAnswers` is called again, which would otherwise wrap the previous
  // mock. That one has used up its count, and would remove the new fault at the first request.
  vi.restoreAllMocks();
  // POST requests can be queries, too.
  loseAnswers(2);
  const asked = Network.post({ url: url(), data: {}, isQuestion: true });
  expect(await firstValueFrom(asked)).toMatchObject({ method: 'POST' });

  vi.restoreAllMocks();
  const request = loseAnswers(Infinity);
  await expect(get()).rejects.toMatchObject({ code: 'ECONNABORTED' });
  // The first attempt and three repeats make 4. The POST request below isn't marked as a question,
  // so it adds a single call, which makes 5.
  expect(request).toHaveBeenCalledTimes(4);
  await expect(post({})).rejects.toMatchObject({ code: 'ECONNABORTED' });
  expect(request).toHaveBeenCalledTimes(5);
});

test('sends changes once, and reports an unknown result if the response is lost', async () => {
  // Shorter than the delay of 200 ms below, so that late answers come after the client has given
  // up. All tests share this client, which is why the normal timeout is set again further down.
  httpClient.timeout = 50;
  const request = vi.spyOn(httpClient, 'request');
  const kinds = [
    'timeout',
    'lateAnswer',
    'lateRequest',
    'lostResponse',
    'serverError',
    'brokenJson',
  ] as const;
  for (const kind of kinds) {
    // Resets the count but keeps the spy, so that the check for a single call applies to each kind
    // of fault separately.
    request.mockClear();
    sandbox.faults.add({ path: '/echo', kind, delay: 200 });
    await expect(post({ once: 'id-1', authType: AuthType.Spot })).rejects.toMatchObject({ isUnknown: true });
    expect(request).toHaveBeenCalledOnce();
    sandbox.faults.clear();
  }
  httpClient.timeout = 15_000;
  // An error code is a rejection: its result is known.
  sandbox.faults.add({ path: '/echo', kind: 'errorCode', code: 7 });
  await expect(post({ once: 'id-1' })).rejects.not.toHaveProperty('isUnknown');
});

// An object takes the id as a member, unless it already carries it under another name. A text or a
// list has no place for a member, so the id moves to the query there, next to the common
// parameters.
test.each<[string, Partial<RequestOptions>, object]>([
  ['in its body', { data: { a: 1 } }, { body: { a: 1, client_order_id: 'id-1' } }],
  ['under its own name', { data: { unique_id: 'id-1' } }, { body: { unique_id: 'id-1' } }],
  ['beside a text', { data: '[1]' }, { body: [1], query: { client_order_id: 'id-1', client_id: 'test' } }],
  ['beside a list', { data: [{ a: 1 }] }, { body: [{ a: 1 }], query: { client_order_id: 'id-1' } }],
])('sends the id of a change %s', async (_, options, expected) => {
  expect(await post({ once: 'id-1', ...options })).toMatchObject(expected);
  // Endpoints without ids have `true` instead.
  expect(await post({ once: true, data: { a: 1 } })).toMatchObject({ body: { a: 1 } });
});

test('does not repeat a rejected request after another user has signed in', async () => {
  setDependenciesForTests(sandbox.origin, { ...signedIn, discardTradingTokens: () => {} });
  // The user changes while the request is under way. The code in the answer would normally lead to
  // a new token and one repeat, but that repeat would act for the wrong user.
  const request = vi.spyOn(httpClient, 'request').mockImplementation(async () => {
    notifyUserChange();
    // The trading token has expired.
    return { status: 200, headers: {}, data: { code: 40101612 } };
  });
  await expect(post({ authType: AuthType.Spot, once: 'id-1' })).rejects.toMatchObject({ code: 40101612 });
  expect(request).toHaveBeenCalledOnce();
  // The hooks above don't restore mocks, so the test removes its fake answer before others send
  // requests.
  request.mockRestore();
});

test('does not send a request with the token of the next user', async () => {
  // Holds the token back, so that the user can change while the request waits for it. A `Subject`
  // only emits to those who have already subscribed, so `post` has to come before `next`.
  const token = new Subject<TradingTokens>();
  setDependenciesForTests(sandbox.origin, { ...signedIn, getTradingToken: () => token });
  const request = vi.spyOn(httpClient, 'request');
  const order = post({ authType: AuthType.Spot, once: 'id-1' });
  notifyUserChange();
  token.next(demoAccount);
  await expect(order).rejects.toMatchObject({ message: 'trade_unAuthorized' });
  expect(request).not.toHaveBeenCalled();
});

test('does not send an order for the next user after waiting for device data', async () => {
  // Same order of steps as in the test before, but the request now waits for device data, with its
  // token already available. The user has to be checked again after this later wait, too.
  const deviceData = new Subject<string>();
  setDependenciesForTests(sandbox.origin, { ...signedIn, calcEnvData: () => deviceData });
  // Device data is due again.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + hour });
  const request = vi.spyOn(httpClient, 'request');
  const order = post({ url: url('/apis/fapi/v2/order'), authType: AuthType.Spot, once: 'id-1' });
  notifyUserChange();
  deviceData.next('device data');
  await expect(order).rejects.toMatchObject({ message: 'trade_unAuthorized' });
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('renews an expired trading token, and repeats the request once', async () => {
  // `getTradingToken` reads this variable at each call. Discarding the tokens replaces it, so the
  // repeat gets the new one.
  let tradingToken = 'old';
  const discardTradingTokens = vi.fn(() => {
    tradingToken = demoAccount.tradingToken;
  });
  const getTradingToken = () => of({ ...demoAccount, tradingToken });
  setDependenciesForTests(sandbox.origin, { ...signedIn, getTradingToken, discardTradingTokens });
  const expired = { path: '/echo', kind: 'errorCode', code: 40101612 } as const;
  // Only the first attempt fails. A change with an id may be repeated here, because the error code
  // says that the server has rejected it.
  sandbox.faults.add({ ...expired, times: 1 });
  expect(await post({ authType: AuthType.Spot, once: 'id-1' })).toMatchObject({ tokens: ['spot'] });
  expect(discardTradingTokens).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ tradingToken: 'old' }),
  );
  // Without `times`, the fault also hits the repeat. The total of two discards means one for each
  // of the two calls: the second failure isn't followed by another renewal.
  sandbox.faults.add(expired);
  await expect(post({ authType: AuthType.Spot })).rejects.toMatchObject({ code: 40101612 });
  expect(discardTradingTokens).toHaveBeenCalledTimes(2);
});

test('synchronizes the clock if a token has expired by server time only', async () => {
  const start = now();
  // By the app's clock, the old token is valid for half an hour.
  const getAccessToken = () => of(now() < start + 1_800_000 ? 'old' : demoAccount.awsToken);
  setDependenciesForTests(sandbox.origin, { ...signedIn, getAccessToken });
  const expired = { path: '/echo', kind: 'errorCode', code: -10001 } as const;
  sandbox.faults.add({ ...expired, times: 1 });
  // The clocks agree, so the app keeps the old token.
  await expect(get({ authType: AuthType.Access })).rejects.toMatchObject({ code: -10001 });
  // The server is now an hour ahead. After synchronization, `now()` is past the half hour for
  // which the old token counts as valid, so `getAccessToken` returns the new one, and the repeat
  // succeeds.
  sandbox.clock.shift(hour);
  sandbox.faults.add({ ...expired, times: 1 });
  expect(await get({ authType: AuthType.Access })).toMatchObject({ tokens: ['access'] });
  // The offset of the app's clock outlives this test, so both clocks are set back for the
  // following ones.
  sandbox.clock.shift(-hour);
  syncServerTime(Date.now());
});

test('rejects static files that are not JSON', async () => {
  sandbox.faults.add({ path: '/echo', kind: 'brokenJson' });
  await expect(firstValueFrom(Network.getCDN(url()))).rejects.toMatchObject({ code: 3841 });
});

test('rejects changes while offline, with a certain result', async () => {
  const request = vi.spyOn(httpClient, 'request');
  vi.stubGlobal('navigator', { onLine: false });
  // Turns the rejection into a value, so that two checks can examine it. The global is restored
  // before them, and a failing check can't leave later tests offline.
  const rejection: unknown = await post({ once: 'id-1' }).catch((error: unknown) => error);
  vi.unstubAllGlobals();
  expect(rejection).toMatchObject({ code: 'OFFLINE' });
  // Compares the value as well, so `isUnknown: false` would pass. Nothing was sent, hence the
  // result is certain.
  expect(rejection).not.toHaveProperty('isUnknown', true);
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('rejects changes that contain unknown numbers', async () => {
  const request = vi.spyOn(httpClient, 'request');
  // Covers texts as well as numbers, each within a nested list and in a list at the top.
  // `JSON.stringify` would turn the numbers into `null`, so the client has to find them before it
  // converts the body.
  for (const amount of ['NaN', 'Infinity', '-Infinity', Number.NaN, 1 / 0])
    for (const data of [{ order: [{ amount }] }, [{ amount }]])
      await expect(post({ once: 'id-1', data })).rejects.toMatchObject({ code: 'FIGURE_UNKNOWN' });
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});
