import { firstValueFrom, of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { createSentRequestNow, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { createFollowUp } from '@/change/recovery/followUps';
import { fingerprintOf, ownPendingRequestsKey, savePendingRequest } from '@/change/recovery/pendingRequests';
import * as notices from '@/component/alert/showPersistentNotice';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import type { NewTriggerOrder } from '@/futures/open/manual/newTriggerOrder';
import { createTriggerOrder } from '@/futures/orders/triggerChanges';
import * as triggerRequests from '@/futures/orders/triggerRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { loseNextResponseForTests, trackLostOrdersForTests } from './lostResponsesForTests';
import { placeTriggerOrder, triggerDedupeKeyOf } from './placeTriggerOrder';

exchangeForTests();
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
const form: FutureUIOrderParams = {
  symbol,
  // The form calculates a trigger order as a limit order at the price at which it trades.
  orderType: 'LIMIT',
  side: 'BUY',
  amount: '400',
  investSide: 'quote',
  isPriceSuggested: true,
  curPrice: '60000',
  positionMode: 'BUYSELL',
  marginType: 'CROSS',
  leverage: 10,
  leverageConfigRow: { leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' },
  available: '4000',
};
/** Triggers a market order. The order book has suggested the trigger price. */
const marketOrderAt = (triggerPrice: string): NewTriggerOrder => ({
  form: { ...form, price: triggerPrice },
  trigger: { triggerPrice, priceType: 'LASTPRICE', orderType: 'MARKET_QTY', isPriceSuggested: true },
});
/** Triggers a limit order at 40,000. The order book has suggested the limit price, but not the trigger price. */
const limitOrderAt = (price: string): NewTriggerOrder => ({
  form: { ...form, price },
  trigger: { triggerPrice: '40000', priceType: 'LASTPRICE', orderType: 'LIMIT', isPriceSuggested: false },
});

/** Stores the request of an order as the app does before sending it. After a restart, only this is left of the request. */
const savePendingTrigger = async (order: NewTriggerOrder, sent: SentRequest) =>
  savePendingRequest(await ownPendingRequestsKey(futuresOrderLockKey(symbol.symbol)), sent, {
    kind: 'futures.createTrigger',
    // Recognizes the same input when the user submits it again.
    fingerprint: fingerprintOf(triggerDedupeKeyOf(order)),
    // The first request of the change.
    step: '0',
  });
const pendingOrders = () => firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));

test.each([
  // 400 USDT at a price of 40,000.
  ['trigger', marketOrderAt('40000'), marketOrderAt('40100'), { type: 'MARKET_QTY', amount: '0.01' }],
  // 400 USDT at a price of 32,000.
  [
    'limit',
    limitOrderAt('32000'),
    limitOrderAt('32100'),
    { type: 'LIMIT', price: '32000', amount: '0.0125' },
  ],
] as const)(
  'finds a trigger order from before a restart even if its suggested %s price has changed',
  async (name, unansweredOrder, repeatedOrder, fields) => {
    // Before the restart, the app has sent this order, and the server has accepted it.
    const sent = createSentRequestNow(`lost ${name}`);
    await savePendingTrigger(unansweredOrder, sent);
    const request = {
      symbol: symbol.symbol,
      side: 'BUY',
      position_side: 'BOTH',
      trigger_type: 'LESS_EQUAL',
      trigger_price_type: 'LASTPRICE',
      trigger_price: '40000',
      ...fields,
    } as const;
    const { trigger_id } = await firstValueFrom(createTriggerOrder(request, sent.id));
    const before = await pendingOrders();
    const outcome = await placeTriggerOrder(repeatedOrder, {
      askUserToVerify: vi.fn(),
      check: () => true,
      onOutcome: () => {},
    });
    expect(outcome).toMatchObject({ status: 'accepted', isEarlier: true, reply: { trigger_id } });
    // No second order was placed.
    expect(await pendingOrders()).toHaveLength(before.length);
  },
);

test('an order found after an unknown outcome is reported and gets its exits; repeating it places a new one', async () => {
  const setExits = vi.fn();
  const onOutcome = vi.fn();
  /** Only reports for which order the exits would be set. */
  const fakeExitsFollowUp: typeof exitsFollowUp = {
    ...exitsFollowUp,
    // After a lost response, the app sets the exits without asking the user.
    remaining: async () => 'automatic',
    run: async (_, { reply }) => {
      setExits(reply);
      // Completes the follow-up.
      return true;
    },
  };
  trackLostOrdersForTests(fakeExitsFollowUp);
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const place = () =>
    placeTriggerOrder(marketOrderAt('30000'), {
      askUserToVerify: vi.fn(),
      check: () => true,
      followUp: (order) => createFollowUp(fakeExitsFollowUp, { placed: { as: 'trigger', order }, exits: [] }),
      onOutcome,
    });
  /** Advances the time until the assertions pass. */
  const waitUntil = (assertions: () => void) =>
    vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(500);
      assertions();
    });

  // The response is lost, and the app doesn't find the order at first.
  loseNextResponseForTests();
  const search = vi.spyOn(triggerRequests, 'queryPendingTriggers').mockReturnValue(of([]));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  void place();
  await waitUntil(() =>
    // `isReportedLater`: the app keeps searching in the background. `done` counts the requests that have succeeded.
    expect(onOutcome).toHaveBeenLastCalledWith({ status: 'unknown', done: 0, isReportedLater: true }),
  );
  expect(setExits).not.toHaveBeenCalled();

  // Then the app finds it, sets its exits and informs the user.
  search.mockRestore();
  const reply = { trigger_id: expect.any(String) };
  await waitUntil(() =>
    expect(showNotice.mock.lastCall?.[0]).toMatchObject({ content: expect.stringContaining('Order placed') }),
  );
  expect(setExits).toHaveBeenCalledExactlyOnceWith(reply);
  // The user closes the notice.
  showNotice.mock.results.at(-1)?.value.unsubscribe();
  vi.useRealTimers();

  // The same input now places another order, with exits of its own.
  expect(await place()).toEqual({ status: 'accepted', reply });
  expect(setExits.mock.calls[1]).not.toEqual(setExits.mock.calls[0]);
});
