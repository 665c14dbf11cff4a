import { act, renderHook } from '@testing-library/react';
import { firstValueFrom, NEVER, of, switchMap, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import * as questions from '@/component/alert/showQuestion';
import { useToasts } from '@/component/toast/toasts';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import * as delayed from '@/order/submit/confirmDelayedOrder';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { cancelSpotOrder } from './cancelSpotOrder';
import { editSpotOrder } from './editSpotOrder';
import * as requests from './orderRequests';
import { _convertOrderObservable, getSpotOrder } from './orderRequests';
import { createCustomOrder } from './placeSpotOrder';

const symbol = pairForTests('BTC/USDT', { amount: 6 });
const pair = { base: 'BTC', quote: 'USDT' };

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const openOrders = () => firstValueFrom(_convertOrderObservable(pair, true));
/** Places a purchase below the market price, which stays open. */
const placeOrder = async () => {
  const type = ExchangeOrderType.limit;
  const order = { ...pair, type, side: 'buy', price: '40000', amount: '0.01' } as const;
  const { orderId = '' } = await firstValueFrom(createCustomOrder(order));
  const placed = await firstValueFrom(getSpotOrder('BTC/USDT', orderId));
  if (!placed) throw new Error('There is no order');
  return placed;
};
/** `askUserToVerify` is only called if the server requires a verification, which it doesn't in these tests. */
const options = { symbol, available: 1000, askUserToVerify: () => NEVER };

test('does not cancel an order to edit it while its pair is under maintenance', async () => {
  const order = await placeOrder();
  vi.spyOn(SymbolMaintainUtils, 'isMaintain').mockReturnValue(true);
  expect(await editSpotOrder(order, { price: '41000', amount: '0.02' }, options)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  expect((await openOrders()).find(({ id }) => id === order.id)).toBeDefined();
});

test('replaces an order, and rejects to edit one that no longer exists', async () => {
  const order = await placeOrder();
  const count = (await openOrders()).length;
  const edited = { price: '41000', amount: '0.02' };
  expect(await editSpotOrder(order, edited, options)).toMatchObject({ status: 'accepted' });
  const orders = await openOrders();
  expect(orders).toHaveLength(count);
  expect(orders.find(({ id }) => id === order.id)).toBeUndefined();
  expect(orders[0]).toMatchObject({ exchangeCustomOrder: { price: 41_000, amount: 0.02 } });

  expect(await editSpotOrder(order, edited, options)).toMatchObject({
    status: 'rejected',
    // No request was sent.
    done: 0,
    error: { code: 'ORDER_GONE' },
  });
  expect(await openOrders()).toHaveLength(count);
});

test('asks before placing the new order if another device may have replaced the old one already', async () => {
  const order = await placeOrder();
  const count = (await openOrders()).length;
  // The user declines.
  const confirm = vi.spyOn(delayed, 'confirmDelayedOrder').mockReturnValue(of(false));
  const { cancelCustomOrder } = requests;
  // Another device cancels and replaces the order, and this device gets no response.
  vi.spyOn(requests, 'cancelCustomOrder').mockImplementationOnce((old) =>
    cancelCustomOrder(old).pipe(
      switchMap(placeOrder),
      switchMap(() => throwError(() => ({ isUnknown: true }))),
    ),
  );
  const outcome = await editSpotOrder(order, { price: '41000', amount: '0.01' }, options);
  // The old order is cancelled.
  expect(outcome).toMatchObject({ status: 'stopped', done: 1 });
  expect(confirm).toHaveBeenCalledOnce();
  // Only the other device has placed a new order.
  expect(await openOrders()).toHaveLength(count);
});

test('warns before placing a late order whose price is far above the market by then', async () => {
  const order = await placeOrder();
  const { cancelCustomOrder } = requests;
  // The response to the cancellation is lost, and the price falls far below that of the new order.
  vi.spyOn(requests, 'cancelCustomOrder').mockImplementationOnce((old) =>
    cancelCustomOrder(old).pipe(
      switchMap(() => sandbox.movePrice('BTC', 0.5)),
      switchMap(() => throwError(() => ({ isUnknown: true }))),
    ),
  );
  vi.spyOn(delayed, 'confirmDelayedOrder').mockReturnValue(of(true));
  // The user declines.
  const warn = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(false));
  const outcome = await editSpotOrder(order, { price: '41000', amount: '0.01' }, options);
  expect(outcome).toMatchObject({ status: 'stopped', done: 1 });
  expect(warn).toHaveBeenCalledOnce();
});

test('places no new order while the old one is still open after its cancellation', async () => {
  const order = await placeOrder();
  const count = (await openOrders()).length;
  // The server accepts the cancellation, but the order stays open.
  vi.spyOn(requests, 'cancelCustomOrder').mockReturnValueOnce(of(''));
  const outcome = await editSpotOrder(order, { price: '41000', amount: '0.01' }, options);
  // The same error as for an order that ended before the edit.
  expect(outcome).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
  expect(await openOrders()).toHaveLength(count);
});

test('asks before an edit to a price far above the market, and keeps the order if the user declines', async () => {
  const order = await placeOrder();
  const warn = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(false));
  const outcome = await editSpotOrder(order, { price: '90000', amount: '0.01' }, options);
  expect(outcome).toMatchObject({ status: 'stopped', done: 0 });
  expect(warn).toHaveBeenCalledOnce();
  expect((await openOrders()).find(({ id }) => id === order.id)).toBeDefined();
});

test('keeps an order if the balance is too low for the edit', async () => {
  const order = await placeOrder();
  // Costs 2,050 USDT: 1,650 more than the old order, while 1,000 are available.
  const outcome = await editSpotOrder(order, { price: '41000', amount: '0.05' }, options);
  expect(outcome).toMatchObject({ status: 'rejected', done: 0 });
  // This edit needs 410 USDT more than the old order, plus the fee.
  const exactBalance = { ...options, available: 410, feeRate: 0.001 };
  expect(await editSpotOrder(order, { price: '40500', amount: '0.02' }, exactBalance)).toMatchObject({
    done: 0,
  });
  expect((await openOrders()).find(({ id }) => id === order.id)).toBeDefined();
  // The order is still open, so it can be cancelled.
  await cancelSpotOrder(order);
  expect((await openOrders()).find(({ id }) => id === order.id)).toBeUndefined();
});

test('rejects to edit an order with an unknown side', async () => {
  const order = await placeOrder();
  // Replaces all enum values by unknown ones.
  await sandbox.simulate('responses', { kind: 'unknownValues' });
  const outcome = await editSpotOrder(order, { price: '41000', amount: '0.01' }, options);
  expect(outcome).toMatchObject({
    status: 'rejected',
    error: { message: expect.stringContaining('known yet') },
  });
  await sandbox.simulate('responses', { kind: 'unchanged' });
  expect((await openOrders()).find(({ id }) => id === order.id)).toBeDefined();
});

test('orders only what was not filled yet', async () => {
  // Stops the clock.
  sandbox.clock.set(sandbox.clock.now(), true);
  const sol = { base: 'SOL', quote: 'USDT' };
  const [best] = (await firstValueFrom(requestOrderBook({ ...sol, limit: 5 }))).bids;
  if (!best) throw new Error('Nobody buys');
  // The order is filled in part, and its rest stays open.
  const sale = { ...sol, type: ExchangeOrderType.limit, side: 'sell', price: best.price } as const;
  const { orderId = '' } = await firstValueFrom(createCustomOrder({ ...sale, amount: best.quantity + 2 }));
  const order = await firstValueFrom(getSpotOrder('SOL/USDT', orderId));
  if (!order?.isRunning || !order.exchangeCustomOrder?.filled_amount)
    throw new Error('There is no order that has filled in part');

  // The displayed order was loaded before the fill.
  const displayedOrder = {
    ...order,
    exchangeCustomOrder: { ...order.exchangeCustomOrder, filled_amount: 0 },
  };
  // The edited amount includes the filled part, so the new order is for the remaining 1 SOL.
  const edited = {
    price: String(best.price * 2),
    amount: String(new SafeDecimal(order.exchangeCustomOrder.filled_amount).plus(1)),
  };
  const outcome = await editSpotOrder(displayedOrder, edited, {
    ...options,
    symbol: pairForTests('SOL/USDT'),
  });
  expect(outcome).toMatchObject({ status: 'accepted' });
  const [placed] = await firstValueFrom(_convertOrderObservable(sol, true));
  expect(placed?.exchangeCustomOrder).toMatchObject({ amount: 1, filled_amount: 0 });
});

test('reports that an order was filled already, even if its filled amount is unknown', async () => {
  const order = await placeOrder();
  // The price falls below that of the order.
  await sandbox.simulate('price', { coin: 'BTC', factor: 0.5 });
  await sandbox.simulate('clock', { shift: 5000 });
  expect(await firstValueFrom(getSpotOrder('BTC/USDT', order.id))).toMatchObject({ state: 'filled' });
  await sandbox.simulate('responses', { kind: 'missingNumbers' });
  // The cancellation gets no response, so the app reads the order to learn its state.
  const path = `/velkorSpotApiHost/order/${order.id}/`;
  await sandbox.simulate('faults', { path, kind: 'drop', times: 1 });
  const toasts = renderHook(useToasts);
  await act(() => cancelSpotOrder(order));
  expect(toasts.result.current).toMatchObject([
    { text: expect.stringContaining('filled, triggered or cancelled already') },
  ]);
});
