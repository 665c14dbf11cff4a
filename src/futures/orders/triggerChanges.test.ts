import { firstValueFrom, map } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { fingerprintOf, pendingRequestsKey, savePendingRequest } from '@/change/recovery/pendingRequests';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import * as requests from '@/futures/requests';
import { requireList } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import {
  cancelTriggerOrder,
  createTriggerOrder,
  findCreatedTrigger,
  sendTriggerOrder,
  type TriggerRequest,
} from './triggerChanges';
import { queryPendingTriggers } from './triggerRequests';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  syncServerTime(Date.now());
  return sandbox.close();
});

const symbol = 'BTC.PERP/USDT';
/** Request for a trigger order that buys once the price is at most `trigger_price`. */
const purchaseAt = (trigger_price: string) =>
  ({
    symbol,
    side: 'BUY',
    type: 'MARKET_QTY',
    position_side: 'BOTH',
    trigger_type: 'LESS_EQUAL',
    trigger_price_type: 'LASTPRICE',
    trigger_price,
    amount: '0.01',
  }) as const;

test.each([
  ['finds it if it was triggered immediately', {}, 'accepted'],
  ['reports a rejection', { origin_order_state: 'REJECTED' }, 'rejected'],
])('after a lost response to a trigger order: %s', async (_, more, expected) => {
  // Changes the records in which the lost order is searched.
  const ask = requests.queryFutures;
  vi.spyOn(requests, 'queryFutures').mockImplementation((path, ...query) =>
    ask(path, ...query).pipe(
      map((reply) =>
        /^\/smart_trigger\/(active|history)$/.test(path)
          ? { triggers: requireList(reply, 'triggers').map((row) => ({ ...row, ...more })) }
          : reply,
      ),
    ),
  );
  const [index] = await fetchFuturesListForTests('/indexes', undefined, { symbols: symbol });
  // Above the current price, so the order is triggered immediately.
  const request = purchaseAt((Number(index?.mark_price) * 1.1).toFixed(1));
  // The search compares the time of the request with those of the server's records.
  syncServerTime(sandbox.clock.now());
  sandbox.faults.add({ path: '/futureApiHostV2/smart_trigger', kind: 'lostResponse', times: 1 });
  const outcome = await change({
    lockKey: 'trigger',
    kind: 'futures.exits',
    choice: request,
    precondition: noPrecondition('a test'),
    steps: sendTriggerOrder,
    onOutcome: () => {},
  });
  expect(outcome).toMatchObject({ status: expected });
  vi.restoreAllMocks();
});

test('when a lost order is sent again, does not mistake another new order for it', async () => {
  syncServerTime(sandbox.clock.now());
  const place = (lockKey: string, price: string, { isPriceSuggested = false } = {}) =>
    change({
      lockKey,
      kind: 'futures.exits',
      choice: purchaseAt(price),
      precondition: noPrecondition('a test'),
      steps: (request, tools) =>
        sendTriggerOrder(request, tools, {
          requestAtSuggestedPrices: isPriceSuggested ? purchaseAt : undefined,
        }),
      onOutcome: () => {},
    });
  const userId = await firstValueFrom(getTradeDependencyInstance().getUserId());
  // The app has stored a first attempt, but the server has never received it. Step "0" is the first request of a change.
  const lostRequest = {
    kind: 'futures.exits',
    fingerprint: fingerprintOf(purchaseAt('40000')),
    step: '0',
  } as const;
  await savePendingRequest(
    pendingRequestsKey('lost order', userId),
    createSentRequestNow('lost'),
    lostRequest,
  );
  const other = await place('other order', '39000');
  // Before the second attempt, the app searches for the first, at any price. The other order has the same values, but the app knows
  // that another request has created it.
  const secondAttempt = await place('lost order', '40000', { isPriceSuggested: true });
  expect([other, secondAttempt]).toMatchObject([{ status: 'accepted' }, { status: 'accepted' }]);
  // With `isEarlier`, the other order would have been taken for the lost request, and nothing sent.
  expect(secondAttempt).not.toHaveProperty('isEarlier');
  expect(await firstValueFrom(queryPendingTriggers(symbol))).toHaveLength(2);
});

test('after a lost response, only finds a trigger order with the same limit price', async () => {
  syncServerTime(sandbox.clock.now());
  const marketOrder = purchaseAt('40000');
  const limitOrder = { ...marketOrder, type: 'LIMIT', price: '39000' } as const;
  const created = await firstValueFrom(createTriggerOrder(limitOrder, 'other device'));
  const find = (request: TriggerRequest) =>
    firstValueFrom(findCreatedTrigger(request, createSentRequestNow('lost')));
  expect(await find({ ...limitOrder, price: '38000' })).toBeUndefined();
  expect(await find(marketOrder)).toBeUndefined();
  expect(await find(limitOrder)).toEqual(created);
});

test('finds the end of an old trigger order after a lost response, behind 100 newer ones', async () => {
  const request = purchaseAt('20000');
  const create = (id: string) => firstValueFrom(createTriggerOrder(request, id));
  const old = await create('old');
  await Promise.all(
    Array.from({ length: 100 }, async (_, i) => {
      const { trigger_id } = await create(`newer ${i}`);
      await firstValueFrom(requests.deleteFuturesObject(`/smart_trigger/${trigger_id}`, symbol));
    }),
  );
  const path = `/futureApiHostV2/smart_trigger/${old.trigger_id}`;
  sandbox.faults.add({ path, kind: 'lostResponse', times: 1 });
  const outcome = await cancelTriggerOrder({ ...old, symbol }, () => {});
  expect(outcome).toMatchObject({ status: 'accepted', reply: { trigger_id: old.trigger_id } });
});
