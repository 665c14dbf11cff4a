/*
 * Tests what happens to take-profits and stop-losses when their order is edited or when they are
 * replaced themselves. Each test places an order or opens a position, attaches exits to its id
 * with `setManualExits`, makes the change, and then reads the pending triggers again, so that the
 * stored exits are checked as well as the returned outcome.
 */
import { defer, firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { editOrder } from '@/futures/orders/editOrder';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  editHandlers,
  fetchOpenOrder,
  openPosition,
  placeOrder,
  startFuturesForEachTest,
  symbol,
} from './futuresOrdersForTests';

startFuturesForEachTest();

test('moves the stop-loss of an order to its replacement if it fits the new price', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const order = await fetchOpenOrder();
  await setManualExits({ symbol: order.symbol, positionSide: 'LONG', orderId: order.id }, [
    { mode: 'sl', by: 'price', value: '48000', watched: 'MARKPRICE' },
  ]);
  // The new price is below the stop-loss, which would trigger immediately.
  expect(await editOrder(order, { price: '47000', amount: '0.01' }, symbol, editHandlers)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  // The rejected edit has sent nothing, so `order` is still open and can be edited again. 51000 is
  // above the stop-loss of 48000, so this one passes.
  const outcome = await editOrder(order, { price: '51000', amount: '0.02' }, symbol, editHandlers);
  if (outcome.status !== 'accepted') throw new Error(outcome.status);
  const exitOrders = await firstValueFrom(queryPendingTriggers());
  // The id must be that of the new order. Matching against an array also checks its length, so no
  // stop-loss of the old order may remain.
  expect(exitOrders).toMatchObject([
    { trigger_order_id: outcome.reply.id, trigger_price: '48000', trigger_price_type: 'MARKPRICE' },
  ]);
  // Closes all that the new order opens.
  expect(exitOrders[0]?.amount).toBeUndefined();
});

test('an edited order gets the take-profit that another device has set before the user confirms', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.01' });
  const order = await fetchOpenOrder();
  const setTakeProfit = (value: string) =>
    setManualExits({ symbol: order.symbol, positionSide: 'LONG', orderId: order.id }, [
      { mode: 'tp', by: 'price', value },
    ]);
  await setTakeProfit('90000');
  const [old] = await firstValueFrom(queryPendingTriggers());
  if (!old) throw new Error('There is no take-profit');
  // Plays the other device: it adds the exit at 95000, then cancels the one at 90000. It returns
  // true because this value also serves as the user's confirmation.
  const changeElsewhere = async () => {
    await setTakeProfit('95000');
    await cancelTriggerOrder(old, () => {});
    return true;
  };
  const edited = { price: '51000', amount: '0.01' };
  // `defer` starts the change only when the edit subscribes to the confirmation, not when the
  // handlers are created. The exits therefore change in the middle of the edit.
  const handlers = { ...editHandlers, confirm: () => defer(changeElsewhere) };
  expect(await editOrder(order, edited, symbol, handlers)).toMatchObject({ status: 'accepted' });
  // A copy of the exits from before the confirmation would bring back 90000 here.
  expect(await firstValueFrom(queryPendingTriggers())).toMatchObject([{ trigger_price: '95000' }]);
});

test('sets two take-profits of one order', async () => {
  await placeOrder({ type: 'LIMIT', price: '50000', amount: '0.02' });
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  // Each exit covers 0.01, half of the order of 0.02, so the two together close exactly what it
  // opens.
  const takeProfit = { mode: 'tp', by: 'price', watched: 'MARKPRICE', quantity: '0.01' } as const;
  await setManualExits({ symbol: symbol.symbol, positionSide: 'LONG', orderId: order?.id }, [
    { ...takeProfit, value: '90000' },
    { ...takeProfit, value: '95000' },
  ]);
  const prices = (await firstValueFrom(queryPendingTriggers())).map(({ trigger_price }) => trigger_price);
  // Sorted, as the test makes no demand on the order in which triggers are returned.
  expect(prices.toSorted()).toEqual(['90000', '95000']);
});

test('does not replace a take-profit that is gone: it may have closed its amount already', async () => {
  const { position_id: positionId } = await openPosition();
  const target = { symbol: symbol.symbol, positionSide: 'LONG', positionId } as const;
  const exit = { mode: 'tp', by: 'price', quantity: '0.01' } as const;
  await setManualExits(target, [{ ...exit, value: '90000' }]);
  const [replaced] = await firstValueFrom(queryPendingTriggers());
  if (!replaced) throw new Error('There is no take-profit');
  // Both calls name the same `replaced.trigger_id`, but load the displayed ids anew. In the second
  // call, the list holds only the id of the replacement, while the exit to be replaced is gone.
  const change = async () =>
    replaceManualExits(target, [{ ...exit, value: '95000', id: replaced.trigger_id }], {
      displayedIds: (await firstValueFrom(queryPendingTriggers())).map(({ trigger_id }) => trigger_id),
      openQuantity: async () => new SafeDecimal('0.02'),
    });
  expect(await change()).toMatchObject({ status: 'accepted', reply: ['tp'] });
  expect(await firstValueFrom(queryPendingTriggers())).toMatchObject([{ trigger_price: '95000' }]);
  expect(await change()).toMatchObject({ status: 'rejected', error: { code: 'ORDER_GONE' } });
  // Still one: the rejected call has not added a second take-profit, which could close another
  // 0.01.
  expect(await firstValueFrom(queryPendingTriggers())).toHaveLength(1);
});
