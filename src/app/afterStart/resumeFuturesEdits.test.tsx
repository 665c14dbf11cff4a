/*
 * Interrupts the edit of a futures order by losing one response, and checks that a restarted app
 * completes it. The helpers start the edit without awaiting it and wait until the order list shows
 * that the request took effect. Only then may a test restart the app, otherwise the interruption
 * would fall on an unknown step. The last test needs no restart: it asks the follow-up itself what
 * remains.
 */
import { firstValueFrom, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { refetchAccount } from '@/futures/account/livePosition';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { editOrder } from '@/futures/orders/editOrder';
import { newOrderFollowUpOfEdit } from '@/futures/orders/replaceOrder';
import * as delayedOrders from '@/order/submit/confirmDelayedOrder';
import {
  pair,
  placeLimitOrder,
  readLatestOrder,
  readOpenOrders,
  readTriggerPrices,
  setStopOfOrder,
} from './futuresOrdersForTests';
import { orderPath, remainingOf, restartsForTests, watchNotices } from './restartsForTests';

// To edit an order, the app cancels the old one, places a new one, and then sets its stop-loss again.

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { loseNextResponse, restartApp } = restartsForTests();

/** Raises the price of an order with a stop-loss from 40,000 to 41,000. The response of `path` is lost. */
const editAndLose = async (path: string) => {
  await placeLimitOrder();
  const displayedOrder = await readLatestOrder();
  await setStopOfOrder(displayedOrder.id, '35000');
  // `displayedOrder` was read before the stop-loss existed, so the account is fetched anew before
  // the edit begins.
  await refetchAccount();
  // Set up only after the order and its stop-loss are in place, so that the loss hits a request of
  // the edit.
  await loseNextResponse(path);
  const answers = { confirm: () => of(true), askUserToVerify: () => NEVER };
  void editOrder(displayedOrder, { price: '41000', amount: '0.01' }, pair, answers);
};
const loseCancellation = async () => {
  await editAndLose('/futureApiHostV2/order/');
  // An empty list means that the old order is gone and the new one isn't placed yet.
  await vi.waitFor(async () => expect(await readOpenOrders()).toEqual([]));
};
const loseNewOrder = async () => {
  await editAndLose(orderPath);
  // The price tells the new order from the old one: a check for one open order would pass before
  // the edit has begun.
  await vi.waitFor(async () => expect(await readOpenOrders()).toMatchObject([{ price: '41000' }]));
};

const expectEditedOrderWithStop = async () => {
  await vi.waitFor(async () =>
    expect(await readOpenOrders()).toMatchObject([{ price: '41000', qty: '0.01' }]),
  );
  // The stop-loss comes after the order, so it gets its own wait. The exact list also rules out a
  // second one.
  await vi.waitFor(async () => expect(await readTriggerPrices()).toEqual([35_000]));
};

test('offers to place the new order after a restart, if the response to the cancellation was lost', async () => {
  const confirmDelayed = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  const { pressNoticeButton } = watchNotices();
  await loseCancellation();
  restartApp();
  await pressNoticeButton();
  await expectEditedOrderWithStop();
  expect(confirmDelayed).toHaveBeenCalledTimes(1);
});

test('sets the stop-loss again after a restart, if the response to the new order was lost', async () => {
  // The mock would answer an unwanted question with yes, so the count at the end is what reveals
  // it.
  const confirmDelayed = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  const { findNotice } = watchNotices();
  await loseNewOrder();
  restartApp();
  await findNotice('Order placed');
  await expectEditedOrderWithStop();
  expect(confirmDelayed).not.toHaveBeenCalled();
});

test('sets no second stop-loss for the new order after a restart, if another device has set one', async () => {
  const { findNotice } = watchNotices();
  await loseNewOrder();
  await setStopOfOrder((await readLatestOrder()).id, '36000');
  restartApp();
  // The notice has to come first: the prices are right even before the follow-up runs, so an
  // earlier look would prove nothing.
  await findNotice('stop-loss saved');
  expect(await readTriggerPrices()).toEqual([36_000]);
});

test('has nothing left to do after a restart, if the old order was filled', async () => {
  // A market order is filled at once, so there is nothing left to cancel or replace.
  const order = { symbol: pair.symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY' } as const;
  const { id } = await firstValueFrom(postCustomOrder({ ...order, amount: '0.01' }));
  const edit = {
    old: { ...order, id, timestamp: 0, filled: '0' },
    edited: { price: '41000', amount: '0.01' },
    symbol: pair,
    exits: [],
  };
  // The reply is `true` if the old order has ended.
  expect(await remainingOf(newOrderFollowUpOfEdit, edit, { reply: true })).toBe('nothing');
});
