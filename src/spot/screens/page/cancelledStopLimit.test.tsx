/*
 * Sends stop-limit orders through `submitStopLimit` and checks the outcomes around a cancellation.
 * The first test cancels an order that was accepted normally. The second loses the response and
 * makes the search for the order report it as cancelled, so that the filled amount decides the
 * outcome.
 */
import { firstValueFrom, map, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import * as botSearch from '@/bot/list/findBotByRequest';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { sendCancelStopLimit } from '@/spot/orders/stopLimitPro';
import { submitStopLimit } from './submitStopLimit';

const { simulate } = shareExchangeForTests();
// Turns confirmations off.
beforeEach(() => SetAppPreferences('spotTradeOrder', false));
/**
 * Permission to trade is granted at once and clearing the form does nothing, as no form is open
 * here.
 */
const options = { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: () => {} };

test('places and cancels a stop-limit order', async () => {
  const order = { symbol, side: 'BUY', amount: '0.01', price: '40000', trigger: '41000' } as const;
  const outcome = await submitStopLimit(order, options);
  // Only an accepted outcome has a `reply`, which is the id of the new order.
  const id = outcome.status === 'accepted' ? outcome.reply : '';
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ orderTypes: [ExchangeOrderType.SL_Pro] }));
  expect(orders).toContainEqual(expect.objectContaining({ id }));
  const cancelled = change({
    lockKey: id,
    kind: 'spot.cancelStopLimit',
    choice: id,
    precondition: noPrecondition('a test'),
    steps: sendCancelStopLimit,
  });
  expect(await cancelled).toMatchObject({ status: 'accepted' });
  // The order was listed before without a status filter. Asking for running ones shows that the
  // cancellation took effect, and not just that it was accepted.
  const running = await firstValueFrom(
    queryAllBotOrdersV5({ orderTypes: [ExchangeOrderType.SL_Pro], status: 'running' }),
  );
  expect(running.orders.map((one) => one.id)).not.toContain(id);
});

// The response is lost, and the order is cancelled before the app finds it. The server lists stop-limit orders as bots, so
// `findBotByRequest` finds them.
test.each([
  ['0', { status: 'rejected', error: { code: 'ORDER_UNTRADED' } }],
  ['0.004', { status: 'accepted' }],
])(
  'after a fill of %s BTC, a cancelled stop-limit order has the outcome %o',
  async (filled_amount, outcome) => {
    // Taken before the spy replaces it. A call to `botSearch.findBotByRequest` inside the mock
    // would reach the mock again and never end.
    const { findBotByRequest } = botSearch;
    vi.spyOn(botSearch, 'findBotByRequest').mockImplementation((...request) =>
      findBotByRequest(...request).pipe(
        map((found) => {
          // A search without a result stays one, so only an order that was really found is turned
          // into a cancelled one.
          if (!found) return undefined;
          const originOrderData = { ...found.originOrderData, hm_order_data: { filled_amount } };
          return { ...found, originOrderData, isRunning: false, state: 'canceled' } as const;
        }),
      ),
    );
    // Loses a single response; later requests to this path are answered again.
    await simulate('faults', { path: '/TRADE_HOST/orders/stop_limit_pro/', kind: 'lostResponse', times: 1 });
    // The sell order is placed relative to the current price, with the trigger 3% and the limit 4%
    // below it: at 50000, they are "48500.00" and "48000.00".
    const price = await firstValueFrom(querySymbolTicker('BTC', 'USDT'));
    const order = {
      symbol,
      side: 'SELL',
      amount: '0.01',
      trigger: (price * 0.97).toFixed(2),
      price: (price * 0.96).toFixed(2),
    } as const;
    // Of the 0.01 ordered, a fill of 0.004 is enough to count as accepted, although the rest was
    // cancelled. With 0 filled, the order is rejected as untraded.
    expect(await submitStopLimit(order, options)).toMatchObject(outcome);
  },
);
