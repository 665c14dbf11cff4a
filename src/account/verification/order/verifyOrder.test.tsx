/*
 * Runs `verifyOrder` against a sandbox server that requires a passkey step, with a mock in place
 * of the step page that answers, switches or cancels as soon as it is opened. `submit` creates an
 * order that is rejected at once, so the verification starts, and the tests check the error in
 * which the order ends. The tests share the sandbox and its simulated steps, so changing these in
 * one test affects the next.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { createOrderWithVerify } from '@/account/spare/createOrderWithVerify';
import * as pages from '@/account/verification/pages/stepPages';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Passkey } from '@/platform/proof/passkeyModule';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { verifyOrder } from './verifyOrder';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
  await sandbox.simulate('verification', { steps: [['passkey']] });
});
afterAll(() => sandbox.close());

const openPage = vi.fn<typeof pages.openStepPage>();
beforeEach(() => {
  openPage.mockReset();
  vi.spyOn(pages, 'openStepPage').mockImplementation(openPage);
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
});

const submit = () => {
  const verificationRequiredError = { code: 40300993, data: { symbol: 'BTC' } };
  const order = createOrderWithVerify(() => {
    throw verificationRequiredError;
  }, verifyOrder);
  return firstValueFrom(order);
};

// After a successful verification, the order fails with the transaction id, with which the caller sends it again.
test('verifies an order if the server requires it, also if the user switches from the passkey to another method', async () => {
  openPage.mockImplementation(({ requestParams }) => requestParams.verify({ params: 'passkey' }));
  await expect(submit()).rejects.toEqual({ txnID: expect.any(String) });

  openPage.mockImplementation(({ verifyAnotherWay }) => {
    // From now on, the server requires no steps, so the other method succeeds without a page.
    void sandbox.simulate('verification', { steps: [] }).then(verifyAnotherWay);
  });
  await expect(submit()).rejects.toEqual({ txnID: expect.any(String) });
  // One page for each order: the passkey page of the first, and the one from which the second
  // switches away.
  expect(openPage).toHaveBeenCalledTimes(2);
});

test("an order that the user doesn't verify fails with a message", async () => {
  // The previous test has left the sandbox without required steps. The order would then be
  // verified without a page to cancel.
  await sandbox.simulate('verification', { steps: [['passkey']] });
  openPage.mockImplementation(({ requestParams }) => requestParams.cancel());
  // Cancelling completes the verification without a value, which `throwIfEmpty` in `verifyOrder`
  // turns into this error.
  await expect(submit()).rejects.toEqual({ message: expect.any(String) });
});
