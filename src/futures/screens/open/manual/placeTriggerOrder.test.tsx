import { firstValueFrom, of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { createFollowUp } from '@/change/recovery/followUps';
import { fingerprintOf, pendingRequestsKey, savePendingRequest } from '@/change/recovery/pendingRequests';
import * as notices from '@/component/alert/showPersistentNotice';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import type { FutureUIOrderParams } from '@/futures/open/manual/futuresOrder';
import { createTriggerOrder } from '@/futures/orders/triggerChanges';
import * as triggerRequests from '@/futures/orders/triggerRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { loseNextResponseForTests, trackLostOrdersForTests } from './lostResponsesForTests';
import { placeTriggerOrder, triggerDedupeKeyOf } from './placeTriggerOrder';

exchangeForTests();
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
/** Places a market order at a suggested trigger price, or a limit order at a suggested limit price. */
const orderAt = (triggerPrice: string, limitPrice?: string) => {
  const form: FutureUIOrderParams = {
    symbol,
    // The form calculates a trigger order as a limit order at the price at which it trades.
    orderType: 'LIMIT',
    side: 'BUY',
    amount: '400',
    investSide: 'quote',
    price: limitPrice ?? triggerPrice,
    isPriceSuggested: true,
    curPrice: '60000',
    positionMode: 'BUYSELL',
    marginType: 'CROSS',
    leverage: 10,
    leverageConfigRow: { leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' },
    available: '4000',
  };
  const trigger = {
    triggerPrice,
    priceType: 'LASTPRICE',
    orderType: limitPrice ? 'LIMIT' : 'MARKET_QTY',
    isPriceSuggested: limitPrice === undefined,
  } as const;
  return { form, trigger };
};

test.each([
  // 400 USDT at a price of 40,000.
  ['trigger', orderAt('40000'), orderAt('40100'), { type: 'MARKET_QTY', amount: '0.01' }],
  // 400 USDT at a price of 32,000.
  [
    'limit',
    orderAt('40000', '32000'),
    orderAt('40000', '32100'),
    { type: 'LIMIT', price: '32000', amount: '0.0125' },
  ],
] as const)(
  'finds a trigger order from before a restart even if its suggested %s price has changed',
  async (name, unansweredOrder, repeatedOrder, fields) => {
    const userId = await firstValueFrom(getTradeDependencyInstance().getUserId());
    const sent = createSentRequestNow(`lost ${name}`);
    const lostRequest = {
      what: 'futures.createTrigger',
      chosen: fingerprintOf(triggerDedupeKeyOf(unansweredOrder)),
      // The first request of a change that gives its requests no names.
      step: '0',
    } as const;
    // Before the restart, the app has stored this request, and the server has accepted it.
    await savePendingRequest(
      pendingRequestsKey(futuresOrderLockKey(symbol.symbol), userId),
      sent,
      lostRequest,
    );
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
    const pendingOrders = () => firstValueFrom(triggerRequests.queryPendingTriggers(symbol.symbol));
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
  const handler: typeof exitsFollowUp = {
    ...exitsFollowUp,
    remaining: async () => 'safe',
    run: async (_, { reply }) => {
      setExits(reply);
      // The exits are set.
      return true;
    },
  };
  trackLostOrdersForTests(handler);
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  const place = () =>
    placeTriggerOrder(orderAt('30000'), {
      askUserToVerify: vi.fn(),
      check: () => true,
      followUp: (order) => createFollowUp(handler, { placed: { as: 'trigger', order }, exits: [] }),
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
    // `done` counts the requests of this change that have succeeded.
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
