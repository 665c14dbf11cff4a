import { defer, firstValueFrom, type Observable, of } from 'rxjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { signInAsDemo } from '@/account/client/answerAsPersonForTests';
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

const sandbox = accountServersForTests({});
let hmAccount: HMAccount;
let isGuest = false;
let lent: ReturnType<typeof createTradingTokens>;

beforeAll(async () => {
  const host = `${sandbox.origin}/accountServiceHost`;
  hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host });
  await signInAsDemo(hmAccount, sandbox.origin);
});
beforeEach(() => {
  isGuest = false;
  const getAccessToken = (): Observable<string | undefined> =>
    isGuest ? of(undefined) : defer(async () => (await hmAccount.getAccessToken()).token);
  lent = createTradingTokens(getAccessToken);
  setDependenciesForTests(sandbox.origin, { getAccessToken, ...lent });
});

const tokens = () => firstValueFrom(lent.getTradingToken());
const countRequests = () => {
  const sent = vi.spyOn(httpClient, 'request');
  return () => sent.mock.calls.filter(([{ url }]) => url.includes('/trading_tokens')).length;
};

test("all who wait get the same tokens, and what they sign is the user's", async () => {
  const count = countRequests();
  const [first, second] = await Promise.all([tokens(), tokens()]);
  expect(first).toMatchObject({ tradingToken: expect.any(String), apiSecret: expect.any(String) });
  expect([await tokens(), second, count()]).toEqual([first, first, 1]);
  const url = `${getTradeDependencyInstance().getRunTimeHost().accountServiceHost}/../echo/order`;
  const order = { url, data: { amount: '1' }, authType: AuthType.FullToken, signature: true };
  expect(await firstValueFrom(Network.post(order))).toMatchObject({
    tokens: ['access', 'spot', 'swap', ''],
    signer: 'spot',
  });
});

test('tokens are renewed before they expire, and once when a server refuses them earlier', async () => {
  const count = countRequests();
  const first = await tokens();
  sandbox.clock.shift(30 * minute - 10_000);
  syncServerTime(sandbox.clock.now());
  const second = await tokens();
  expect(second?.tradingToken).not.toBe(first?.tradingToken);
  for (const refused of [second!, second!, first!]) {
    lent.renewTradingToken(refused);
    await tokens();
  }
  expect(count()).toBe(3);
});

test('a guest has none, a failure is not kept, and the next user gets nothing of the last one', async () => {
  const { request } = httpClient;
  const count = countRequests();
  isGuest = true;
  expect([await tokens(), count()]).toEqual([undefined, 0]);
  isGuest = false;
  sandbox.faults.add({ path: '/accountServiceHost/account/trading_tokens', kind: 'errorCode', times: 1 });
  await expect(tokens()).rejects.toMatchObject({ code: -1 });
  const first = await tokens();
  notifyUserChange();
  const sent = vi.spyOn(httpClient, 'request').mockImplementation((options) => {
    queueMicrotask(notifyUserChange);
    return request(options);
  });
  expect(await tokens()).toBeUndefined();
  sent.mockRestore();
  expect((await tokens())?.tradingToken).not.toBe(first?.tradingToken);
});
