import { firstValueFrom, of, Subject } from 'rxjs';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { now, syncServerTime } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { hmac } from '@/network/crypto/hmac';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency, TradingToken } from '@/network/dependency/TradeDependency';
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
const signedIn: Partial<TradeDependency> = {
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
  calcEnvSign: (text) => of(hmac(text, environmentSecret)),
  getRequestRiskControlConfigRule: getRiskControlRule,
};
beforeAll(async () => {
  sandbox = await startSandbox();
});
beforeEach(() => setDependenciesForTests(sandbox.origin, signedIn));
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

test.each([
  [AuthType.None, [''], 'spot'],
  [AuthType.Access, ['access'], 'spot'],
  [AuthType.Spot, ['spot'], 'spot'],
  [AuthType.Trader, ['trader'], 'trader'],
  [AuthType.AccessAndSpot, ['access', 'spot', '', ''], 'spot'],
  [AuthType.AccessAndTrader, ['access', '', '', 'trader'], 'trader'],
  [AuthType.FullToken, ['access', 'spot', 'swap', 'trader'], 'spot'],
])('token kind %s carries its tokens, and is signed with their secret', async (authType, tokens, signer) => {
  const data = { coin: 'BTC', note: "a b&c:$,é'" };
  expect(await get({ authType, data, signature: true })).toMatchObject({ tokens, signer, query: data });
  expect(await post({ authType, data, signature: true })).toMatchObject({ tokens, signer, body: data });
});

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
])('%s is signed as it is sent', async (name, request) => {
  expect(await request()).toMatchObject({ signer: 'spot', isFromTrustedPhone: name === 'a GET' });
});

test('the common parameters stand behind the own ones, and are not sent twice', async () => {
  expect(await get({ data: { a: 1 } })).toMatchObject({ query: { client_id: 'test', a: '1' } });
  expect(await get({ data: { client_id: 'own' } })).toMatchObject({ query: { client_id: 'own' } });
  expect(await get({ url: url('/x?client_id=other') })).toMatchObject({ query: { client_id: 'other' } });
});

test('an order carries the environment signature each time, and risk data once in five minutes', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const order = { url: url('/apis/fapi/v2/order'), data: { side: 'buy' } };

  expect(await post(order)).toMatchObject({ isFromTrustedPhone: true, body: { bzdata: 'device data' } });
  expect(await post(order)).toMatchObject({ isFromTrustedPhone: true, body: { side: 'buy' } });
  expect(await post(order)).not.toHaveProperty('body.bzdata');
  expect(await post({ ...order, data: { bzdata: 'own' } })).toMatchObject({ body: { bzdata: 'own' } });
  vi.setSystemTime(Date.now() + 301_000);
  expect(await post(order)).toMatchObject({ body: { bzdata: 'device data' } });
});

test('a build that can sign nothing sends no empty signature', async () => {
  setDependenciesForTests(sandbox.origin, { ...signedIn, calcEnvSign: () => of('') });
  const request = vi.spyOn(httpClient, 'request');
  await post({ needRiskSignature: true });
  expect(request.mock.calls[0]?.[0].headers).not.toHaveProperty('X-Signature');
});

test('nothing is sent for a trade when nobody is signed in', async () => {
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
  [{ kind: 'brokenJson' }, { code: 3841 }],
  [{ kind: 'emptyBody' }, { code: 3841 }],
  [{ kind: 'drop' }, { code: expect.stringMatching(/ERR_NETWORK|ECONNRESET/) }],
])('%o ends as one error record', async (fault, error) => {
  sandbox.faults.add({ path: '/echo', ...fault });
  await expect(get()).rejects.toMatchObject(error);
});

test('a question is given up with its page, an order is not', async () => {
  const request = vi.spyOn(httpClient, 'request');
  for (const ask of [Network.get, Network.post, Network.delete$])
    ask({ url: url() }).subscribe().unsubscribe();
  expect(request.mock.calls.map(([{ signal }]) => signal?.aborted)).toEqual([true, false, false]);
});

/** The next so many requests get no answer, and are given up soon: the others get the time that a busy machine needs. */
const loseAnswers = (count: number) => {
  const { request } = httpClient;
  let left = count;
  sandbox.faults.add({ path: '/echo', kind: 'timeout' });
  return vi.spyOn(httpClient, 'request').mockImplementation((options) => {
    left -= 1;
    if (left < 0) sandbox.faults.clear();
    return request({ ...options, timeout: left < 0 ? undefined : 50 });
  });
};

test('a question that times out is sent again, at most three times; anything else is not', async () => {
  loseAnswers(2);
  expect(await get()).toMatchObject({ method: 'GET' });
  vi.restoreAllMocks();
  // Some questions are too long for an address.
  loseAnswers(2);
  const asked = Network.post({ url: url(), data: {}, isQuestion: true });
  expect(await firstValueFrom(asked)).toMatchObject({ method: 'POST' });

  vi.restoreAllMocks();
  const request = loseAnswers(Infinity);
  await expect(get()).rejects.toMatchObject({ code: 'ECONNABORTED' });
  expect(request).toHaveBeenCalledTimes(4);
  await expect(post({})).rejects.toMatchObject({ code: 'ECONNABORTED' });
  expect(request).toHaveBeenCalledTimes(5);
});

test('what changes something is sent once, with its id, and nobody knows what came of it', async () => {
  httpClient.timeout = 50;
  const request = vi.spyOn(httpClient, 'request');
  const kinds = ['timeout', 'lateAnswer', 'lateRequest', 'lostAnswer', 'serverError', 'brokenJson'] as const;
  for (const kind of kinds) {
    request.mockClear();
    sandbox.faults.add({ path: '/echo', kind, delay: 200 });
    await expect(post({ once: 'id-1', authType: AuthType.Spot })).rejects.toMatchObject({ isUnknown: true });
    expect(request).toHaveBeenCalledOnce();
    sandbox.faults.clear();
  }
  httpClient.timeout = 15_000;
  sandbox.faults.add({ path: '/echo', kind: 'errorCode', code: 7 });
  await expect(post({ once: 'id-1' })).rejects.not.toHaveProperty('isUnknown');
});

test.each<[string, Partial<RequestOptions>, object]>([
  ['in its body', { data: { a: 1 } }, { body: { a: 1, client_order_id: 'id-1' } }],
  ['under its own name', { data: { unique_id: 'id-1' } }, { body: { unique_id: 'id-1' } }],
  ['beside a text', { data: '[1]' }, { body: [1], query: { client_order_id: 'id-1', client_id: 'test' } }],
  ['beside a list', { data: [{ a: 1 }] }, { body: [{ a: 1 }], query: { client_order_id: 'id-1' } }],
])('a change carries its id %s', async (_, options, told) => {
  expect(await post({ once: 'id-1', ...options })).toMatchObject(told);
  expect(await post({ once: true, data: { a: 1 } })).toMatchObject({ body: { a: 1 } });
});

test('a request that one user was refused is not sent again as the next', async () => {
  setDependenciesForTests(sandbox.origin, { ...signedIn, renewTradingToken: () => {} });
  const request = vi.spyOn(httpClient, 'request').mockImplementation(async () => {
    notifyUserChange();
    return { status: 200, headers: {}, data: { code: 40101612 } };
  });
  await expect(post({ authType: AuthType.Spot, once: 'id-1' })).rejects.toMatchObject({ code: 40101612 });
  expect(request).toHaveBeenCalledOnce();
  request.mockRestore();
});

test('a request that waits for a token never leaves with that of the next user', async () => {
  const token = new Subject<TradingToken>();
  setDependenciesForTests(sandbox.origin, { ...signedIn, getTradingToken: () => token });
  const request = vi.spyOn(httpClient, 'request');
  const order = post({ authType: AuthType.Spot, once: 'id-1' });
  notifyUserChange();
  token.next(demoAccount);
  await expect(order).rejects.toMatchObject({ message: 'trade_unAuthorized' });
  expect(request).not.toHaveBeenCalled();
});

test('an order that waits for the data of its phone never leaves as the next user', async () => {
  const phone = new Subject<string>();
  setDependenciesForTests(sandbox.origin, { ...signedIn, calcEnvData: () => phone });
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + hour });
  const request = vi.spyOn(httpClient, 'request');
  const order = post({ url: url('/apis/fapi/v2/order'), authType: AuthType.Spot, once: 'id-1' });
  notifyUserChange();
  phone.next('device data');
  await expect(order).rejects.toMatchObject({ message: 'trade_unAuthorized' });
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('a request whose trading token has run out goes out again with a new one, once', async () => {
  let tradingToken = 'old';
  const renewTradingToken = vi.fn(() => {
    tradingToken = demoAccount.tradingToken;
  });
  const getTradingToken = () => of({ ...demoAccount, tradingToken });
  setDependenciesForTests(sandbox.origin, { ...signedIn, getTradingToken, renewTradingToken });
  const expired = { path: '/echo', kind: 'errorCode', code: 40101612 } as const;
  sandbox.faults.add({ ...expired, times: 1 });
  expect(await post({ authType: AuthType.Spot, once: 'id-1' })).toMatchObject({ tokens: ['spot'] });
  expect(renewTradingToken).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ tradingToken: 'old' }));
  sandbox.faults.add(expired);
  await expect(post({ authType: AuthType.Spot })).rejects.toMatchObject({ code: 40101612 });
  expect(renewTradingToken).toHaveBeenCalledTimes(2);
});

test('a token that has run out by the clock of the servers is renewed, though the phone is behind', async () => {
  const start = now();
  const getAccessToken = () => of(now() < start + 1_800_000 ? 'old' : demoAccount.awsToken);
  setDependenciesForTests(sandbox.origin, { ...signedIn, getAccessToken });
  const expired = { path: '/echo', kind: 'errorCode', code: -10001 } as const;
  sandbox.faults.add({ ...expired, times: 1 });
  await expect(get({ authType: AuthType.Access })).rejects.toMatchObject({ code: -10001 });
  sandbox.clock.shift(hour);
  sandbox.faults.add({ ...expired, times: 1 });
  expect(await get({ authType: AuthType.Access })).toMatchObject({ tokens: ['access'] });
  sandbox.clock.shift(-hour);
  syncServerTime(Date.now());
});

test('what is no JSON file ends as an error, not as the file', async () => {
  sandbox.faults.add({ path: '/echo', kind: 'brokenJson' });
  await expect(firstValueFrom(Network.getCDN(url()))).rejects.toMatchObject({ code: 3841 });
});

test('without a network, a change is not sent, and nobody wonders what became of it', async () => {
  const request = vi.spyOn(httpClient, 'request');
  vi.stubGlobal('navigator', { onLine: false });
  const refusal: unknown = await post({ once: 'id-1' }).catch((error: unknown) => error);
  vi.unstubAllGlobals();
  expect(refusal).toMatchObject({ code: 'OFFLINE' });
  expect(refusal).not.toHaveProperty('isUnknown', true);
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});

test('nothing is changed by a figure that nobody knows', async () => {
  const request = vi.spyOn(httpClient, 'request');
  for (const amount of ['NaN', 'Infinity', '-Infinity', Number.NaN, 1 / 0])
    for (const data of [{ order: [{ amount }] }, [{ amount }]])
      await expect(post({ once: 'id-1', data })).rejects.toMatchObject({ code: 'FIGURE_UNKNOWN' });
  expect(request).not.toHaveBeenCalled();
  request.mockRestore();
});
