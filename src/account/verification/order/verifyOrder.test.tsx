import { firstValueFrom, of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { HMAccount } from '../../client/HMAccount';
import * as pages from '../pages/stepPages';
import { createOrderWithVerify } from './createOrderWithVerify';
import { verifyOrder } from './verifyOrder';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  lendForTests(sandbox.origin, { getAccessToken: () => of(demoAccount.awsToken) });
  await fetch(`${sandbox.origin}/sandbox/verification`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ steps: [['passkey']] }),
  });
});
afterAll(() => sandbox.close());

const openPage = vi.fn<typeof pages.openStepPage>();
beforeEach(() => {
  openPage.mockReset();
  vi.spyOn(pages, 'openStepPage').mockImplementation(openPage);
});

const submit = () => {
  const hmAccount = new HMAccount({ clientId: 'app', deviceId: 'phone', host: sandbox.origin });
  const lent = { hmAccount, calcEnvData: () => of(''), calcEnvSign: () => of('') };
  const held = { code: 40300993, data: { symbol: 'BTC' } };
  const order = createOrderWithVerify(
    () => {
      throw held;
    },
    (summary, withoutPasskey) => verifyOrder(summary, {}, { ...lent, enablePasskey: !withoutPasskey }),
  );
  return firstValueFrom(order);
};

test('a held order is confirmed, also by a user who first wants another way', async () => {
  openPage.mockImplementationOnce(({ verifyAnotherWay }) => verifyAnotherWay?.());
  openPage.mockImplementation(({ requestParams }) => requestParams.verify({ params: 'passkey' }));
  await expect(submit()).rejects.toEqual({ txnID: expect.any(String) });
  expect(openPage).toHaveBeenCalledTimes(2);
});

test('an order that the user does not confirm fails, and says why', async () => {
  openPage.mockImplementation(({ requestParams }) => requestParams.cancel());
  await expect(submit()).rejects.toEqual({ message: expect.any(String) });
});
