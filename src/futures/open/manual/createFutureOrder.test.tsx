import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import * as pages from '@/account/verification/pages/stepPages';
import { OutdatedError } from '@/change/checks';
import { createSentRequestNow, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { fingerprintOf, pendingRequestsKey, savePendingRequest } from '@/change/recovery/pendingRequests';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { changeFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Passkey } from '@/platform/proof/passkeyModule';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { createFutureOrder, futuresOrderLockKey } from './createFutureOrder';
import { distantOrderForTests } from './distantOrderForTests';
import { type FutureUIOrderParams, userInputOf } from './futuresOrder';
import { postCustomOrder } from './postOrder';
import { sentRequestOf } from './verifyFuturesOrder';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
  await sandbox.simulate('verification', { steps: [['passkey']] });
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  vi.spyOn(pages, 'openStepPage').mockImplementation(({ requestParams }) =>
    requestParams.verify({ params: 'passkey' }),
  );
});
afterEach(() => sandbox.close());

const waiting = distantOrderForTests(pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 }));
/** The user's answer if the limit price is far from the market. */
const askPrice = vi.fn(() => of(true));
const confirmPrice = () => ({ about: 'price', ask: askPrice });
const create = (more: Partial<FutureUIOrderParams> = {}) => {
  return createFutureOrder(
    { ...waiting, ...more },
    { askUserToVerify: verifyOrder, confirmPrice, onOutcome: () => {} },
  );
};
const placed = () => fetchFuturesListForTests('/orders/active', 'orders');

test('sends a large order with the next submit after the user has verified it', async () => {
  await firstValueFrom(changeFutures('/symbol_config/leverage', { symbol: 'BTC.PERP/USDT', leverage: '50' }));
  // Worth 52,000 USDT at the limit price of 40,000. From 50,000 on, the exchange rejects orders until the user has verified them,
  // here with a passkey.
  const large = { amount: '1.3', leverage: 50 };
  const heldOutcome = await create(large);
  expect(heldOutcome).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringContaining('submit it again') },
  });
  expect(await placed()).toEqual([]);
  const outcome = await create(large);
  expect(pages.openStepPage).toHaveBeenCalledOnce();
  const orders = await placed();
  expect(orders).toMatchObject([{ qty: '1.3' }]);
  expect(outcome).toMatchObject({ status: 'accepted', reply: { id: orders[0]?.id } });
});

test('finds an order after a lost response instead of sending it again', async () => {
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/apis/fapi/v2/order',
    kind: 'lostResponse',
    times: 1,
  });
  const outcome = await create();
  const orders = await placed();
  expect(orders).toHaveLength(1);
  expect(outcome).toMatchObject({ status: 'accepted', reply: { id: orders[0]?.id } });
});

test('does not place an order twice after an unknown outcome, even if the market price has changed', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // Shortens the search for the lost order.
  const hurry = setInterval(() => vi.advanceTimersByTime(500), 50);
  const path = '/futureApiHostV2';
  await sandbox.simulate('faults', { path: `${path}/apis/fapi/v2/order`, kind: 'lostResponse', times: 1 });
  // The search for the order fails, too.
  await sandbox.simulate('faults', { path: `${path}/orders`, kind: 'lostResponse' });
  const outcome = await create();
  clearInterval(hurry);
  vi.useRealTimers();
  expect(outcome).toMatchObject({ status: 'unknown' });
  await fetch(`${sandbox.origin}/sandbox/faults`, { method: 'DELETE' });
  // Price and available balance differ from the first attempt, but not what the user entered.
  expect(await create({ curPrice: '40101', available: '3500' })).toMatchObject({ status: 'accepted' });
  expect(await placed()).toHaveLength(1);
});

test('rejects an order if another device has changed the position mode', async () => {
  await firstValueFrom(changeFutures('/account/position_mode', { position_mode: 'OPENCLOSE' }));
  expect(await create()).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  expect(await placed()).toEqual([]);
});

test('asks about a price far from the market, and stops if the user declines', async () => {
  askPrice.mockReturnValueOnce(of(false));
  expect(await create({ price: '200000' })).toMatchObject({ status: 'stopped' });
  expect(await placed()).toEqual([]);
});

/** Stores the request of a form as the app does before sending it. After a restart, only this is left of the request. */
const savePendingOrder = async (form: FutureUIOrderParams, sent: SentRequest) => {
  const userId = await firstValueFrom(getTradeDependencyInstance().getUserId());
  await savePendingRequest(pendingRequestsKey(futuresOrderLockKey(form.symbol.symbol), userId), sent, {
    kind: 'futures.create',
    // Recognizes the same input when the user submits it again.
    fingerprint: fingerprintOf(userInputOf(form)),
    // The first request of the change.
    step: '0',
  });
};

test.each([
  ['base', '0.01'],
  ['quote', '400'],
] as const)(
  'finds an order from before a restart although the book suggests another price now: in %s',
  async (investSide, amount) => {
    // Servers ignore client ids now, so the order must be found by its values.
    await sandbox.simulate('own-ids', { areKnown: false });
    const unansweredForm = { ...waiting, investSide, amount, isPriceSuggested: true };
    const sent = createSentRequestNow('lost');
    await savePendingOrder(unansweredForm, sent);
    // The server has received the order, but the app has no response.
    await firstValueFrom(postCustomOrder(sentRequestOf(unansweredForm), sent.id));
    expect(await create({ ...unansweredForm, price: '40100' })).toMatchObject({
      status: 'accepted',
      isEarlier: true,
    });
    expect(await placed()).toHaveLength(1);
  },
);
