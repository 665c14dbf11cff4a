import { EMPTY, firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import {
  editHandlers,
  fetchOpenOrder,
  placeOrder,
  startFuturesForEachTest,
  symbol,
} from './futuresOrdersForTests';

const getSandbox = startFuturesForEachTest();

test('changes an open order, and does not place it again once it is gone', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const orders = async () => (await firstValueFrom(getActiveOrders())).rows;
  const order = await fetchOpenOrder();
  const edited = { price: '51000', amount: '0.02' };
  expect(await editOrder(order, edited, symbol, { ...editHandlers, confirm: () => of(false) })).toMatchObject(
    {
      status: 'stopped',
      // Number of successful requests.
      done: 0,
    },
  );
  // Exceeds the balance: this must be detected before the old order is cancelled.
  expect(await editOrder(order, { ...edited, amount: '5' }, symbol, editHandlers)).toMatchObject({
    status: 'rejected',
    done: 0,
    error: { code: 'TRADE_BASE_TOO_HIGH' },
  });
  expect(await orders()).toMatchObject([{ id: order.id }]);
  expect(await editOrder(order, edited, symbol, editHandlers)).toMatchObject({ status: 'accepted' });
  expect(await orders()).toMatchObject([{ price: edited.price, qty: edited.amount }]);
  expect(await editOrder(order, edited, symbol, editHandlers)).toMatchObject({
    status: 'rejected',
    error: { code: 'ORDER_GONE' },
  });
  expect(await orders()).toHaveLength(1);
});

test('keeps the order if losses elsewhere leave too little margin for its replacement', async () => {
  // The loss on ETH leaves too little margin for the same amount of BTC, but enough for a smaller one.
  await placeOrder({ symbol: 'ETH.PERP/USDT', type: 'MARKET_QTY', amount: '2' });
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.68' });
  await getSandbox().simulate('price', { coin: 'ETH', factor: 0.9 });
  // The new price applies from the next second on.
  await getSandbox().simulate('clock', { shift: 3000 });
  const order = await fetchOpenOrder();
  expect(await editOrder(order, { price: '49990', amount: '0.68' }, symbol, editHandlers)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  const smaller = { price: '49990', amount: '0.5' };
  expect(await editOrder(order, smaller, symbol, editHandlers)).toMatchObject({ status: 'accepted' });
});

test('replaces an order that was open while many others were filled', async () => {
  await placeOrder({ type: 'LIMIT', price: '30000', amount: '0.01' });
  const order = await fetchOpenOrder();
  // More than a page of the history, which starts with the orders that were placed last.
  for (let i = 0; i < 51; i += 1) await placeOrder({ type: 'MARKET_QTY', amount: '0.001' });
  expect(await editOrder(order, { price: '31000', amount: '0.01' }, symbol, editHandlers)).toMatchObject({
    status: 'accepted',
  });
});

test('does not report a filled order as cancelled, even if the response is lost', async () => {
  const order = {
    id: String((await placeOrder({ type: 'MARKET_QTY', amount: '0.01' })).id),
    symbol: symbol.symbol,
    timestamp: getSandbox().clock.now(),
  };
  // After this error, the app can't know whether the order was cancelled, as after a lost response.
  getSandbox().faults.add({ path: '/futureApiHostV2/order/', kind: 'serverError', times: 1 });
  expect(await cancelOrder(order)).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
});

// Name, result of the verification, expected outcome, and whether the user accepts the current price.
test.each([
  ['is reported as not placed without a confirmation', EMPTY, { status: 'stopped', done: 1 }],
  // The exchange doesn't know this confirmation, which shows that the order was sent with it.
  ['is sent with its confirmation', of('made up'), { status: 'rejected', error: { code: 49999901 } }],
  [
    'is not sent if the user rejects the current price',
    of('made up'),
    { status: 'stopped', done: 1 },
    of(false),
  ],
])(
  'a large order in place of a small one %s',
  async (_name, confirmation, expectedOutcome, isWanted = of(true)) => {
    vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(isWanted);
    await getSandbox().simulate('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
    await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
    const order = await fetchOpenOrder();
    const large = { price: '51000', amount: '1' };
    const onCancelled = vi.fn();
    const askUserToVerify = vi.fn(() => confirmation);
    const verification = { askUserToVerify, onCancelled };
    expect(await editOrder(order, large, symbol, { ...editHandlers, ...verification })).toMatchObject(
      expectedOutcome,
    );
    // The sheet of the old order must be closed by then, or it would cover the verification page.
    expect(onCancelled).toHaveBeenCalledBefore(askUserToVerify);
  },
);
