import { defer, firstValueFrom, type Observable, of } from 'rxjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { signInAsDemo } from '@/account/client/answerAsUserForTests';
import { HMAccount } from '@/account/client/HMAccount';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { httpClient } from '@/platform/connection/httpClient';
import { createTradingTokens } from './tradingTokens';

// `{}`: without the default token of the demo user, as `beforeEach` adds a real one.
const sandbox = accountServersForTests({});
let hmAccount: HMAccount;
let isGuest = false;
let tradingTokens: ReturnType<typeof createTradingTokens>;

beforeAll(async () => {
  const host = `${sandbox.origin}/accountServiceHost`;
  hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host });
  await signInAsDemo(hmAccount, sandbox.origin);
});
beforeEach(() => {
  isGuest = false;
  const getAccessToken = (): Observable<string | undefined> =>
    isGuest ? of(undefined) : defer(async () => (await hmAccount.getAccessToken()).token);
  tradingTokens = createTradingTokens(getAccessToken);
  setDependenciesForTests(sandbox.origin, { getAccessToken, ...tradingTokens });
});

const getTokens = () => firstValueFrom(tradingTokens.getTradingToken());
const countRequests = () => {
  const requestSpy = vi.spyOn(httpClient, 'request');
  return () => requestSpy.mock.calls.filter(([{ url }]) => url.includes('/trading_tokens')).length;
};

test('parallel callers get the same tokens, which sign requests of the user', async () => {
  const count = countRequests();
  const [first, second] = await Promise.all([getTokens(), getTokens()]);
  expect(first).toMatchObject({ tradingToken: expect.any(String), apiSecret: expect.any(String) });
  expect([await getTokens(), second, count()]).toEqual([first, first, 1]);
  // The sandbox's "echo" returns the tokens and the signer of the request.
  const url = `${getTradeDependencyInstance().getRunTimeHost().accountServiceHost}/../echo/order`;
  const order = { url, data: { amount: '1' }, authType: AuthType.FullToken, signature: true };
  expect(await firstValueFrom(Network.post(order))).toMatchObject({
    // `swap` is only sent together with all others. The last token is missing, as the demo user has no futures account.
    tokens: ['access', 'spot', 'swap', ''],
    signer: 'spot',
  });
});

test('renews tokens before they expire, and once after a server has rejected them', async () => {
  const count = countRequests();
  const first = await getTokens();
  // Tokens are valid for 30 minutes, and renewed 30 seconds before.
  sandbox.clock.shift(30 * minute - 10_000);
  syncServerTime(sandbox.clock.now());
  const second = await getTokens();
  expect(second?.tradingToken).not.toBe(first?.tradingToken);
  for (const rejectedToken of [second!, second!, first!]) {
    tradingTokens.discardTradingTokens(rejectedToken);
    await getTokens();
  }
  // The first request, the renewal before the expiry, and one after the rejection: the others concern replaced tokens.
  expect(count()).toBe(3);
});

test('returns no tokens for guests or if the user changes meanwhile, and requests them again after an error', async () => {
  const { request } = httpClient;
  const count = countRequests();
  isGuest = true;
  expect([await getTokens(), count()]).toEqual([undefined, 0]);
  isGuest = false;
  sandbox.faults.add({ path: '/accountServiceHost/account/trading_tokens', kind: 'errorCode', times: 1 });
  await expect(getTokens()).rejects.toMatchObject({ code: -1 });
  const first = await getTokens();
  notifyUserChange();
  // The user changes while the request for new tokens is pending.
  const requestSpy = vi.spyOn(httpClient, 'request').mockImplementation((options) => {
    queueMicrotask(notifyUserChange);
    return request(options);
  });
  expect(await getTokens()).toBeUndefined();
  requestSpy.mockRestore();
  expect((await getTokens())?.tradingToken).not.toBe(first?.tradingToken);
});
