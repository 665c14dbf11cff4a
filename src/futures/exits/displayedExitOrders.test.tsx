/*
 * Runs exits through their whole life against a simulated exchange: they are set on an order or
 * trigger order, move to the position once that is filled, and disappear when it closes. Orders
 * and exits are sent by the same functions as in the app, the sandbox moves the price or injects
 * faults, and rendered hooks show what a user would see. The steps of a test build on each other,
 * as each price move is relative to the one before and decides which orders fill.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { editTriggerOrder } from '@/futures/orders/editTriggerOrder';
import {
  refreshTriggers,
  useExitsOfPosition,
  useOpenTriggers,
  useTPSLByOrderId,
} from '@/futures/orders/liveTriggers';
import { createTriggerOrder } from '@/futures/orders/triggerChanges';
import {
  checkTriggerForm,
  toTriggerForm,
  type TriggerForm,
  triggerRequestOf,
} from '@/futures/orders/triggerForm';
import { pairForTests } from '@/market/catalogue/pairForTests';
import * as heldOrders from '@/order/submit/confirmDelayedOrder';
import { hasNoUnknownValues } from '@/order/terms';
import {
  sandboxWithExitsForTests,
  symbol,
  fetchExits,
  fetchPositions,
  fetchLatestPrice,
  placeOrder,
  openPosition,
  ignoreOutcome,
  targetOf,
  exitAt,
} from './exitsForTests';
import { setManualExits } from './setManualExits';

const sandbox = sandboxWithExitsForTests();
const quantity = { amount: '0.01' };

test('exits move from a filled order to its position, and end with it, without re-rendering other rows', async () => {
  const price = await fetchLatestPrice();
  // At 98 % of the price this order waits at first, which leaves time to attach exits to it. The
  // other one, at 50 %, stays open throughout and serves as the uninvolved row.
  const { id } = await placeOrder('BUY', { type: 'LIMIT', price: (price * 0.98).toFixed(1), ...quantity });
  const { id: other } = await placeOrder('BUY', {
    type: 'LIMIT',
    price: (price * 0.5).toFixed(1),
    ...quantity,
  });
  const ofOrder = renderHook(() => useTPSLByOrderId(id));
  // Counts how often the row of the other order renders. An update of the exits that reaches rows
  // it doesn't concern would raise this number.
  let renderCount = 0;
  renderHook(() => {
    renderCount += 1;
    return useTPSLByOrderId(other);
  });
  const [tp, sl] = [(price * 1.05).toFixed(1), (price * 0.95).toFixed(1)];
  await act(() =>
    setManualExits({ symbol, positionSide: 'LONG', orderId: id }, [
      { mode: 'tp', by: 'price', value: tp },
      { mode: 'sl', by: 'price', value: sl },
    ]),
  );
  // Brings prices to one decimal, so that "100" and "100.0" count as equal. A missing order gives
  // "NaN", which lets `waitFor` try again instead of failing on undefined.
  const pricesOf = (...triggers: { trigger_price?: string }[]) =>
    triggers.map(({ trigger_price }) => Number(trigger_price).toFixed(1));
  await waitFor(() => {
    const { tpOrder = {}, slOrder = {} } = ofOrder.result.current;
    expect(pricesOf(tpOrder, slOrder)).toEqual([tp, sl]);
  });

  // Fills the order, but not the other one, whose price is much lower.
  await act(() => sandbox.movePrice(0.97));
  // The price is now below the limit of 98 % but still above the stop-loss at 95 %, so the
  // position is open and keeps both exits.
  const [position] = await fetchPositions();
  const ofPosition = renderHook(() => useExitsOfPosition(position?.position_id ?? ''));
  await waitFor(() => {
    const { tpOrders, slOrders } = ofPosition.result.current;
    expect(pricesOf(...tpOrders, ...slOrders)).toEqual([tp, sl]);
  });
  // The exits are loaded (`isKnown`) and complete (`isCounted`), and none belongs to the order any more.
  expect(ofOrder.result.current).toEqual({ isKnown: true, isCounted: true, exits: [] });

  // The price is now 94% of the initial one, below the stop-loss.
  await act(() => sandbox.movePrice(0.97));
  await waitFor(() => expect(ofPosition.result.current).toMatchObject({ tpOrders: [], slOrders: [] }));
  // An empty list of exits alone could also mean that they were lost. That the position is gone
  // too shows that the stop-loss closed it.
  expect(await fetchPositions()).toEqual([]);
  // The first render, and one when the exits were loaded.
  expect(renderCount).toBe(2);
});

test('lists the stop-losses of two orders apart, but those of a split order as one', async () => {
  // The four orders share these terms and the same stop-loss, so only their client IDs can tell
  // which belong together.
  const limit = { symbol, side: 'BUY', position_side: 'BOTH', type: 'LIMIT', price: '30000', ...quantity };
  const place = async (clientId: string) => {
    const { id: orderId } = await firstValueFrom(postCustomOrder(limit, clientId));
    const stop = { mode: 'sl', by: 'price', value: '20000' } as const;
    await act(() => setManualExits({ symbol, positionSide: 'LONG', orderId }, [stop], ignoreOutcome));
  };
  for (const id of ['one', 'other', 'split-0', 'split-1']) await place(id);
  const { result } = renderHook(() => useOpenTriggers('TP_SL'));
  // Four stop-losses give three rows: "one", "other", and a single row for "split-0" and
  // "split-1". Only the merged row has `equal_ids`.
  await waitFor(() => expect(result.current).toHaveLength(3));
  expect(result.current?.filter(({ equal_ids }) => equal_ids)).toHaveLength(1);
});

test('edits a trigger order together with its take-profit', async () => {
  const price = await fetchLatestPrice();
  // Prices are parts of the one fetched at the start, not of the current one, so they stay
  // comparable after the price has moved.
  const at = (part: number) => (price * part).toFixed(1);
  const terms = {
    order: { symbol, side: 'BUY', position_side: 'BOTH' } as const,
    symbolInfo: pairForTests(symbol),
    currentPrice: price,
    // Exits of the order. It has none yet.
    exitOrders: [],
  };
  const first: TriggerForm = {
    priceType: 'LASTPRICE',
    orderType: 'MARKET_QTY',
    price: '',
    triggerPrice: at(1.05),
    ...quantity,
  };
  expect(checkTriggerForm(first, terms)).toBeUndefined();
  const { trigger_id } = await firstValueFrom(createTriggerOrder(triggerRequestOf(first, terms), 'first'));
  // The target is a `triggerId` instead of an `orderId`, as the order only waits for its trigger
  // price so far.
  await setManualExits({ symbol, positionSide: 'LONG', triggerId: trigger_id }, [
    { mode: 'tp', by: 'price', value: at(1.1) },
  ]);
  // Looks up the exits by the ID of whichever order is waiting first. Editing replaces the order,
  // and a fixed ID would keep pointing to the cancelled one.
  const { result } = renderHook(() => {
    const waiting = useOpenTriggers('NORMAL');
    return { waiting, ...useTPSLByOrderId(waiting?.[0]?.trigger_id ?? '') };
  });
  await waitFor(() => expect(result.current.tpOrder).toBeDefined());
  const { waiting: [order] = [], tpOrder } = result.current;
  if (!order || !tpOrder || !hasNoUnknownValues(order)) throw new Error('There is no order');

  const known = { ...terms, order, exitOrders: [tpOrder] };
  // Moves the trigger from 105 % to 97 %, from above the market to below it. The order therefore
  // has to wait for a falling price afterwards, which the `LESS_EQUAL` further down confirms.
  const form = { ...toTriggerForm(order), triggerPrice: at(0.97) };
  expect(checkTriggerForm(form, known)).toBeUndefined();
  // Above the take-profit, the position would be closed immediately.
  expect(checkTriggerForm({ ...form, triggerPrice: at(1.2) }, known)).toMatchObject({ code: 'GUARD_UNFIT' });
  // The server requires a verification of the new order (`askUserToVerify`). As that takes time, the user confirms the order
  // again. The old one is cancelled by then.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'errorCode',
    code: 40300993,
    times: 1,
  });
  // Both questions to the user are answered at once. The fault occurs a single time, so the
  // request that follows the verification goes through.
  const askUserToVerify = vi.fn(() => of('confirmed'));
  const askAgain = vi.spyOn(heldOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  expect(await act(() => editTriggerOrder(form, { ...known, askUserToVerify }))).toMatchObject({
    status: 'accepted',
  });
  expect([askUserToVerify, askAgain].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  // `tpOrder` was read before the edit, so this compares the take-profit of the new order with the
  // old price: it has to survive the replacement unchanged.
  await waitFor(() => {
    const { trigger_price } = tpOrder;
    expect(result.current).toMatchObject({
      waiting: [{ trigger_type: 'LESS_EQUAL' }],
      tpOrder: { trigger_price },
    });
  });

  // Triggers the order. Its take-profit moves to the opened position.
  await act(() => sandbox.movePrice(0.96));
  expect(await fetchPositions()).toMatchObject([{ position_side: 'LONG' }]);
  const triggers = await fetchExits();
  // `toMatchObject` also compares the length of a list, so a take-profit left over from the
  // cancelled order would fail here.
  expect(triggers).toMatchObject([{ trigger_function: 'POSITION' }]);
});

test('does not show a position as unprotected while its exits are unknown', async () => {
  const position = await openPosition('BUY');
  await setManualExits(targetOf(position), [exitAt(position, 'sl', 2)]);
  // The list is loaded by two requests: one for exits, one for other trigger orders. Both fail.
  const fault = { path: '/futureApiHostV2/smart_trigger/active', kind: 'brokenJson', times: 2 };
  // Set only after the stop-loss was placed and before the hook first renders, so that the faults
  // hit the loading of the list.
  await sandbox.simulate('faults', fault);
  // Collects the number of stop-losses from each render that claims to know them. If a failed
  // request passed for an empty list, a 0 would come before the 1.
  const known: number[] = [];
  renderHook(() => {
    const { isKnown, slOrders } = useExitsOfPosition(position.position_id);
    if (isKnown) known.push(slOrders.length);
  });
  // Time for both requests to fail. The next ones succeed.
  await new Promise((resolve) => setTimeout(resolve, 300));
  act(refreshTriggers);
  await waitFor(() => expect(known).toEqual([1]));
});
