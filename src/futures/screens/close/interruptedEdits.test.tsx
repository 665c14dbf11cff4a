import { act, render, screen } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import * as searches from '@/change/recovery/search';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import * as notices from '@/component/alert/showPersistentNotice';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as toasts from '@/component/toast/toast';
import { setManualExits } from '@/futures/exits/setManualExits';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import { exitsFollowUpOfEdit } from '@/futures/orders/replaceOrder';
import { exitsFollowUpOfTriggerEdit } from '@/futures/orders/replaceTriggerOrder';
import * as triggerChanges from '@/futures/orders/triggerChanges';
import { triggerRequestOf } from '@/futures/orders/triggerForm';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { syncServerTime } from '@/network/clock/now';
import { notifyUserChange } from '@/network/user/userChange';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { hasNoUnknownValues } from '@/order/terms';
import {
  editHandlers,
  fetchOpenOrder,
  placeOrder,
  startFuturesForEachTest,
  symbol,
} from './futuresOrdersForTests';

// To edit an order, the app cancels it, places a new one, and sets the exits of the old one again, such as its stop-loss. In these
// tests, one of the three steps fails or gets no response.

const getSandbox = startFuturesForEachTest();

// The original functions, as some tests replace those of the module.
const { createTriggerOrder, sendTriggerOrder: sendTrigger } = triggerChanges;

const stopLoss = { mode: 'sl', by: 'price', value: '40000', quantity: '0.01' } as const;

const placeOrderWithStop = async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const order = await fetchOpenOrder();
  await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order.id }, [stopLoss]);
  return { enlarge: () => editOrder(order, { price: '50000', amount: '0.02' }, symbol, editHandlers) };
};

const placeTriggerOrderWithStop = async () => {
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
  return { enlarge: () => editTriggerOrder({ ...form, amount: '0.02' }, { ...terms, order, exitOrders }) };
};

const placeWithStop = { order: placeOrderWithStop, 'trigger order': placeTriggerOrderWithStop };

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
    const { enlarge } = await placeWithStop[kind]();
    await getSandbox().simulate('faults', {
      path: `/futureApiHostV2/${path}`,
      kind: 'lostResponse',
      times: 1,
    });
    const showNotice = vi.spyOn(notices, 'showPersistentNotice').mockClear();
    // Simulates a search that doesn't find the order in time.
    vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
    // These follow-ups set the exits of the new order. Their stored names call them "guards".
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
    expect(await enlarge()).toMatchObject({ status: 'unknown', done: 1 });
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
    const { enlarge } = await placeWithStop[kind]();
    const confirm = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(false));
    await getSandbox().simulate('faults', {
      path: `/futureApiHostV2/${path}`,
      kind: 'lostResponse',
      times: 1,
    });
    expect(await enlarge()).toMatchObject({ status: 'stopped', done: 1 });
    expect(confirm).toHaveBeenCalledOnce();
    expect(await firstValueFrom<unknown>(list())).toMatchObject(kind === 'order' ? { rows: [] } : []);
  },
);

test.each(['order', 'trigger order'] as const)(
  'shows no success message for a changed %s if its stop-loss is rejected',
  async (kind) => {
    const { enlarge } = await placeWithStop[kind]();
    const showToast = vi.spyOn(toasts, 'toast');
    render(<OverlayHost />);
    const create = vi.spyOn(triggerChanges, 'sendTriggerOrder');
    create.mockImplementation(async (request, tools, more) => {
      if (request.trigger_price === stopLoss.value) throw new Error('No more stops');
      return sendTrigger(request, tools, more);
    });
    await act(async () => expect(await enlarge()).toMatchObject({ status: 'accepted' }));
    expect((await screen.findByRole('dialog')).textContent).toContain('Your stop-loss was not set');
    expect(showToast).not.toHaveBeenCalled();
    // Closes the dialog.
    act(notifyUserChange);
  },
);
