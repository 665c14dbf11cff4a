import { firstValueFrom, type Observable, of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { hmac } from '@/network/crypto/hmac';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { environmentSecret } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { NetworkUtils } from './NetworkUtils';
import { ObservableUtils } from './ObservableUtils';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
beforeEach(() =>
  setDependenciesForTests(sandbox.origin, {
    ...signedIn,
    calcEnvSign: (text) => of(hmac(text, environmentSecret)),
  }),
);
afterAll(() => sandbox.close());

/** The sandbox responds with the request that it has received, and its credentials: `isBearer` if they begin with "Bearer". */
const url = () => `${sandbox.origin}/echo/x`;
/** Some functions expect a trading key, but ignore it: they send the signed-in user's token. */
const key = { apiKey: 'k' };

// Several tokens have a fixed order: access, spot, swap, trader. Missing ones are empty. The last argument `true` sends the
// access token.
test.each<[string, () => Observable<unknown>, object]>([
  [
    'post',
    () => ObservableUtils.post(url(), { a: 1 }, {}, true),
    { isBearer: false, tokens: ['access'], body: { a: 1 } },
  ],
  ['postV2', () => ObservableUtils.postV2(url(), { a: 1 }, {}, true), { isBearer: true, tokens: ['access'] }],
  ['get', () => ObservableUtils.get(url(), { a: 1 }), { tokens: [''], query: { a: '1', client_id: 'test' } }],
  ['delete', () => ObservableUtils.delete(url(), {}, {}, true), { method: 'DELETE', isBearer: true }],
  ['trade', () => ObservableUtils.postWithTradeAuthV3(url(), key, {}), { isBearer: true, tokens: ['spot'] }],
  [
    'access and spot',
    () => ObservableUtils.getWithAccessAndSpotAuth(url(), key),
    { tokens: ['access', 'spot', '', ''] },
  ],
  [
    'full token',
    () => NetworkUtils.getWithFullTokenAuth({ url: url() }),
    { tokens: ['access', 'spot', 'swap', 'trader'] },
  ],
  [
    'options',
    () => NetworkUtils.delete({ url: url(), authorize: true }),
    { isBearer: false, tokens: ['access'] },
  ],
])('%s sends the credentials of its auth type', async (_, request, expected) => {
  expect(await firstValueFrom(request())).toMatchObject(expected);
});

test('signs a request with the environment secret if its body has the flag for that, and leaves the body unchanged', async () => {
  const body = { x: 1, needRiskSignature: true };
  const reply = await firstValueFrom(ObservableUtils.post(url(), body));
  expect(reply).toMatchObject({ isFromTrustedPhone: true, body: { x: 1 } });
  expect(reply).not.toHaveProperty('body.needRiskSignature');
  expect(body.needRiskSignature).toBe(true);
  const unsigned = { x: 1, needRiskSignature: false };
  expect(await firstValueFrom(ObservableUtils.post(url(), unsigned))).toMatchObject({ body: { x: 1 } });
  expect(await firstValueFrom(ObservableUtils.post(url(), unsigned))).not.toHaveProperty(
    'body.needRiskSignature',
  );
});

test('fails if the response is empty', async () => {
  sandbox.faults.add({ path: '/echo', kind: 'emptyBody', times: 1 });
  // 3841: the response is empty or incomplete.
  await expect(firstValueFrom(ObservableUtils.get(url()))).rejects.toMatchObject({ code: 3841 });
});

test('sends nothing without a token, and fails if the server rejects, except for postThrowable', async () => {
  sandbox.faults.add({ path: '/echo', kind: 'errorCode', code: 5 });
  await expect(firstValueFrom(ObservableUtils.post(url()))).rejects.toMatchObject({ code: 5 });
  expect(await firstValueFrom(ObservableUtils.postThrowable(url()))).toMatchObject({ data: { code: 5 } });
  setDependenciesForTests(sandbox.origin);
  await expect(firstValueFrom(ObservableUtils.post(url(), {}, {}, true))).rejects.toMatchObject({
    message: 'UnAuthorized',
  });
  await expect(firstValueFrom(ObservableUtils.getWithTradeAuthV3(url(), key))).rejects.toMatchObject({
    message: 'trade_unAuthorized',
    data: { url: url() },
  });
});

test('adds parameters to URLs with and without a query', () => {
  const { buildUrlWithCommonParams, _buildUrlWithParam } = ObservableUtils;
  expect(buildUrlWithCommonParams('https://a/x', { b: 'c d', none: undefined })).toBe('https://a/x?b=c%20d');
  expect(buildUrlWithCommonParams('https://a/x')).toBe('https://a/x');
  // Despite the names, only this function adds the common parameters of all requests.
  expect(_buildUrlWithParam('https://a/x?a=1', { b: 2 })).toBe('https://a/x?a=1&client_id=test&b=2');
});
