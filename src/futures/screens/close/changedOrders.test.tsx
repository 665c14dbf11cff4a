import { act, render, screen } from '@testing-library/react';
import { EMPTY, firstValueFrom, NEVER, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import * as searches from '@/change/recovery/search';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import * as notices from '@/component/alert/showPersistentNotice';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as toasts from '@/component/toast/toast';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import { exitsFollowUpOfEdit } from '@/futures/orders/replaceOrder';
import { exitsFollowUpOfTriggerEdit } from '@/futures/orders/replaceTriggerOrder';
import * as triggerChanges from '@/futures/orders/triggerChanges';
import { triggerRequestOf } from '@/futures/orders/triggerForm';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { syncServerTime } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { hasNoUnknownValues } from '@/order/terms';
import { openPosition, placeOrder, startFuturesForEachTest, symbol } from './futuresOrdersForTests';

const getSandbox = startFuturesForEachTest();

// The original functions, as some tests replace those of the module.
const { createTriggerOrder, sendTriggerOrder: sendTrigger } = triggerChanges;

/** Handlers of `editOrder`: the user confirms the change. `askUserToVerify` is only called for large orders. */
const handlers = { confirm: () => of(true), askUserToVerify: () => NEVER };

const fetchOpenOrder = async () => {
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};

test('changes an open order, and does not place it again once it is gone', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const orders = async () => (await firstValueFrom(getActiveOrders())).rows;
  const [order] = await orders();
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  const edited = { price: '51000', amount: '0.02' };
  expect(await editOrder(order, edited, symbol, { ...handlers, confirm: () => of(false) })).toMatchObject({
    status: 'stopped',
    // Number of successful requests.
    done: 0,
  });
  // Exceeds the balance: this must be detected before the old order is cancelled.
  expect(await editOrder(order, { ...edited, amount: '5' }, symbol, handlers)).toMatchObject({
    status: 'rejected',
    done: 0,
    error: { code: 'TRADE_BASE_TOO_HIGH' },
  });
  expect(await orders()).toMatchObject([{ id: order.id }]);
  expect(await editOrder(order, edited, symbol, handlers)).toMatchObject({ status: 'accepted' });
  expect(await orders()).toMatchObject([{ price: edited.price, qty: edited.amount }]);
  expect(await editOrder(order, edited, symbol, handlers)).toMatchObject({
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
  expect(await editOrder(order, { price: '49990', amount: '0.68' }, symbol, handlers)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  const smaller = { price: '49990', amount: '0.5' };
  expect(await editOrder(order, smaller, symbol, handlers)).toMatchObject({ status: 'accepted' });
});

test('replaces an order that was open while many others were filled', async () => {
  await placeOrder({ type: 'LIMIT', price: '30000', amount: '0.01' });
  const order = await fetchOpenOrder();
  // More than a page of the history, which starts with the orders that were placed last.
  for (let i = 0; i < 51; i += 1) await placeOrder({ type: 'MARKET_QTY', amount: '0.001' });
  expect(await editOrder(order, { price: '31000', amount: '0.01' }, symbol, handlers)).toMatchObject({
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

test('moves the stop-loss of an order to its replacement if it fits the new price', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const order = await fetchOpenOrder();
  await setManualExits({ symbol: order.symbol, positionSide: 'LONG', orderId: order.id }, [
    { mode: 'sl', by: 'price', value: '48000', watched: 'MARKPRICE' },
  ]);
  // The new price is below the stop-loss, which would trigger immediately.
  expect(await editOrder(order, { price: '47000', amount: '0.01' }, symbol, handlers)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  const outcome = await editOrder(order, { price: '51000', amount: '0.02' }, symbol, handlers);
  if (outcome.status !== 'accepted') throw new Error(outcome.status);
  const exitOrders = await firstValueFrom(queryPendingTriggers());
  expect(exitOrders).toMatchObject([
    { trigger_order_id: outcome.reply.id, trigger_price: '48000', trigger_price_type: 'MARKPRICE' },
  ]);
  // Closes all that the new order opens.
  expect(exitOrders[0]?.amount).toBeUndefined();
});

test('sets two take-profits of one order', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.02' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  const takeProfit = { mode: 'tp', by: 'price', watched: 'MARKPRICE', quantity: '0.01' } as const;
  await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order?.id }, [
    { ...takeProfit, value: '90000' },
    { ...takeProfit, value: '95000' },
  ]);
  const prices = (await firstValueFrom(queryPendingTriggers())).map(({ trigger_price }) => trigger_price);
  expect(prices.toSorted()).toEqual(['90000', '95000']);
});

const stopLoss = { mode: 'sl', by: 'price', value: '40000', quantity: '0.01' } as const;

/** Each function creates an order with a stop-loss and returns another one that enlarges the order. */
const orderWithStop = {
  order: async () => {
    await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
    const order = await fetchOpenOrder();
    await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order.id }, [stopLoss]);
    return () => editOrder(order, { price: '50000', amount: '0.02' }, symbol, handlers);
  },
  'trigger order': async () => {
    const sides = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' } as const;
    const terms = { order: sides, symbolInfo: symbol, currentPrice: 100_000, exitOrders: [] };
    const form = {
      priceType: 'LASTPRICE',
      triggerPrice: '50000',
      orderType: 'MARKET_QTY',
      price: '',
      amount: '0.01',
    } as const;
    const { trigger_id: triggerId } = await firstValueFrom(
      createTriggerOrder(triggerRequestOf(form, terms), 'once'),
    );
    await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', triggerId }, [stopLoss]);
    const all = await firstValueFrom(queryPendingTriggers());
    const order = all.find(({ trigger_id }) => trigger_id === triggerId);
    if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
    const exitOrders = all.filter(({ trigger_trigger_id }) => trigger_trigger_id === triggerId);
    return () => editTriggerOrder({ ...form, amount: '0.02' }, { ...terms, order, exitOrders });
  },
};
const stops = async () =>
  (await firstValueFrom(queryPendingTriggers())).filter(
    ({ trigger_price }) => trigger_price === stopLoss.value,
  );

test.each([
  // Paths for creating an order. The "?" excludes existing ones, whose paths continue with an id.
  ['order', 'apis/fapi/v2/order?'],
  ['trigger order', 'smart_trigger?'],
] as const)(
  'restores the stop-loss of a changed %s as soon as it is found after a lost response',
  async (kind, path) => {
    // The search compares the time of the request with those of the server's records.
    syncServerTime(getSandbox().clock.now());
    forgetPendingChanges();
    const edit = await orderWithStop[kind]();
    await getSandbox().simulate('faults', {
      path: `/futureApiHostV2/${path}`,
      kind: 'lostResponse',
      times: 1,
    });
    const showNotice = vi.spyOn(notices, 'showPersistentNotice').mockClear();
    // Simulates a search that doesn't find the order in time.
    vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
    const followUps = {
      'futures.guards': async () => exitsFollowUpOfEdit,
      'futures.triggerGuards': async () => exitsFollowUpOfTriggerEdit,
    };
    const following = trackRequests(followUps as unknown as FollowUpHandlers).subscribe();
    onTestFinished(() => {
      following.unsubscribe();
      syncServerTime(Date.now());
    });
    // The old order is cancelled.
    expect(await edit()).toMatchObject({ status: 'unknown', done: 1 });
    const saved = expect.objectContaining({ content: expect.stringContaining('stop-loss saved') });
    await vi.waitFor(() => expect(showNotice).toHaveBeenCalledWith(saved, expect.anything()), 12_000);
    expect(await stops()).toHaveLength(1);
  },
);

test.each([
  // Paths of single orders: an id that starts with 1 follows, while the paths of lists continue with a name.
  ['order', getActiveOrders, 'order/1'],
  ['trigger order', queryPendingTriggers, 'smart_trigger/1'],
] as const)(
  'asks before it places a changed %s if the cancellation got no response: another device may have replaced it',
  async (kind, list, path) => {
    const edit = await orderWithStop[kind]();
    const confirm = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(false));
    await getSandbox().simulate('faults', {
      path: `/futureApiHostV2/${path}`,
      kind: 'lostResponse',
      times: 1,
    });
    expect(await edit()).toMatchObject({ status: 'stopped', done: 1 });
    expect(confirm).toHaveBeenCalledOnce();
    expect(await firstValueFrom<unknown>(list())).toMatchObject(kind === 'order' ? { rows: [] } : []);
  },
);

test.each(['order', 'trigger order'] as const)(
  'shows no success message for a changed %s if its stop-loss is rejected',
  async (kind) => {
    const edit = await orderWithStop[kind]();
    const showToast = vi.spyOn(toasts, 'toast');
    render(<OverlayHost />);
    const create = vi.spyOn(triggerChanges, 'sendTriggerOrder');
    create.mockImplementation(async (request, tools, more) => {
      if (request.trigger_price === stopLoss.value) throw new Error('No more stops');
      return sendTrigger(request, tools, more);
    });
    await act(async () => expect(await edit()).toMatchObject({ status: 'accepted' }));
    expect((await screen.findByRole('dialog')).textContent).toContain('Your stop-loss was not set');
    expect(showToast).not.toHaveBeenCalled();
    // Closes the dialog.
    act(notifyUserChange);
  },
);

test('does not replace a take-profit that is gone: it may have closed its amount already', async () => {
  const { position_id: positionId } = await openPosition();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  const exit = { mode: 'tp', by: 'price', quantity: '0.01' } as const;
  await setManualExits(target, [{ ...exit, value: '90000' }]);
  const [replaced] = await firstValueFrom(queryPendingTriggers());
  if (!replaced) throw new Error('There is no take-profit');
  const change = async () =>
    replaceManualExits(target, [{ ...exit, value: '95000', id: replaced.trigger_id }], {
      displayedIds: (await firstValueFrom(queryPendingTriggers())).map(({ trigger_id }) => trigger_id),
      openQuantity: async () => new SafeDecimal('0.02'),
    });
  expect(await change()).toMatchObject({ status: 'accepted', reply: ['tp'] });
  expect(await firstValueFrom(queryPendingTriggers())).toMatchObject([{ trigger_price: '95000' }]);
  expect(await change()).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
  expect(await firstValueFrom(queryPendingTriggers())).toHaveLength(1);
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
    expect(await editOrder(order, large, symbol, { ...handlers, ...verification })).toMatchObject(
      expectedOutcome,
    );
    // The sheet of the old order must be closed by then, or it would cover the verification page.
    expect(onCancelled).toHaveBeenCalledBefore(askUserToVerify);
  },
);
