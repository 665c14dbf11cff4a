import { expect, test, vi } from 'vitest';
import type { Exit } from '@/futures/exits/exit';
import { exitTargetOf, toExits } from '@/futures/exits/exitOrders';
import { replaceManualExits } from '@/futures/exits/replaceManualExits';
import { setManualExits } from '@/futures/exits/setManualExits';
import { editOrder } from '@/futures/orders/editOrder';
import { mergeEqualExits } from '@/futures/orders/equalExits';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  editDialogs,
  fetchOpenOrders,
  fetchPositions,
  fetchPositionSize,
  fetchTriggers,
  movePriceTo,
  ownQuantity,
  partSize,
  placeLargePurchase,
  placeSplitPurchase,
  priceAt,
  simulate,
  startSandboxForEachTest,
  symbol,
  trade,
} from './ordersForTests';

// The exits of an order are changed after the order is filled, or while it is being filled.

startSandboxForEachTest();

/** More than any exit of these tests closes. */
const openQuantity = async () => new SafeDecimal(1);

/** Edits all stop-losses of the position. The app displays them as one. */
const editStopLoss = async (changes: Partial<Exit>) => {
  const stopLosses = (await fetchTriggers()).filter(
    (exit) => exit.trigger_position_id && exit.trigger_type === 'LESS_EQUAL',
  );
  const displayedStopLosses = mergeEqualExits(stopLosses);
  const [displayedExit] = toExits(displayedStopLosses);
  const [position] = await fetchPositions();
  if (!displayedExit) throw new Error('There is no stop-loss');
  const { id = '', equalIds = [] } = displayedExit;
  const outcome = await replaceManualExits(
    { symbol: symbol.symbol, positionSide: 'LONG', positionId: position?.position_id },
    [{ ...displayedExit, quantity: displayedStopLosses[0]?.amount, ...changes }],
    { displayedIds: [id, ...equalIds], openQuantity },
  );
  expect(outcome).toMatchObject({ status: 'accepted' });
};

interface PriceMove {
  /** Fraction of the initial price. The stop-loss is at 0.85, the take-profit at 1.2. */
  to: number;
  /** What is still open of the quantity that the order has bought. */
  left: string;
  /** Quantities of the remaining exits, in ascending order. */
  stopLosses: string[];
  takeProfits: string[];
}

const fetchExitQuantities = async (type: 'LESS_EQUAL' | 'GREATER_EQUAL') =>
  (await fetchTriggers())
    .filter(({ trigger_type }) => trigger_type === type)
    .map(({ amount }) => amount)
    .toSorted();

// The order has bought 0.01284: four parts of 0.00321, each with a stop-loss and a take-profit.
test.each<[string, Partial<Exit>, PriceMove[]]>([
  ['moved', {}, [{ to: 0.84, left: '0', stopLosses: [], takeProfits: [] }]],
  [
    'reduced',
    { quantity: '0.005' },
    [
      // The stop-losses of two parts are left: 0.00179 + 0.00321 = 0.005.
      {
        to: 0.86,
        left: '0.01284',
        stopLosses: ['0.00179', partSize],
        takeProfits: [partSize, partSize, partSize, partSize],
      },
      // The stop-losses have closed 0.005. The take-profits are reduced to the rest: 0.00142 + 2 × 0.00321 = 0.00784.
      { to: 0.84, left: '0.00784', stopLosses: [], takeProfits: ['0.00142', partSize, partSize] },
      { to: 1.21, left: '0', stopLosses: [], takeProfits: [] },
    ],
  ],
  // The order has bought less than 0.015. The other 0.00216 belong to the position, whose stop-loss stays.
  ['enlarged', { quantity: '0.015' }, [{ to: 1.21, left: '0', stopLosses: ['0.00216'], takeProfits: [] }]],
])('a stop-loss that was %s stays with the parts of its split order', async (_, changes, moves) => {
  await trade('BUY');
  await placeSplitPurchase([
    { mode: 'sl', by: 'price', value: priceAt(0.8) },
    { mode: 'tp', by: 'price', value: priceAt(1.2) },
  ]);
  await vi.waitFor(async () => expect(await fetchTriggers()).toHaveLength(8));
  await movePriceTo(0.88);
  await editStopLoss({ value: priceAt(0.85), ...changes });
  for (const { to, left, stopLosses, takeProfits } of moves) {
    await movePriceTo(to);
    expect(await fetchPositionSize()).toBe(new SafeDecimal(ownQuantity).plus(left).toFixed());
    expect(await fetchExitQuantities('LESS_EQUAL')).toEqual(stopLosses);
    expect(await fetchExitQuantities('GREATER_EQUAL')).toEqual(takeProfits);
  }
});

test('a stop-loss of several orders is moved once for each, even if responses are lost', async () => {
  await placeSplitPurchase();
  await vi.waitFor(async () => expect(await fetchTriggers()).toHaveLength(4));
  await movePriceTo(0.88);
  await simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'lostResponse', times: 2 });
  await editStopLoss({ value: priceAt(0.85) });
  const moved = await fetchTriggers();
  expect(moved.map(({ trigger_price }) => trigger_price)).toEqual(Array(4).fill(priceAt(0.85)));
  expect(new Set(moved.map(({ trigger_order_id }) => trigger_order_id)).size).toBe(4);
});

test('a stop-loss that is changed while its order is half filled protects both halves at the new price', async () => {
  await trade('BUY');
  await placeLargePurchase();
  await vi.waitFor(async () => expect(await fetchTriggers()).toHaveLength(1));
  await movePriceTo(0.94);
  const [order] = await fetchOpenOrders();
  expect(order).toMatchObject({ filled: '0.2' });
  const stopOfUnfilledHalf = (await fetchTriggers()).find((exit) => !exit.trigger_position_id);
  const [displayedExit] = stopOfUnfilledHalf ? toExits([stopOfUnfilledHalf]) : [];
  await replaceManualExits(
    { symbol: symbol.symbol, positionSide: 'LONG', orderId: order?.id },
    [{ ...displayedExit, mode: 'sl', by: 'price', value: priceAt(0.85) }],
    { displayedIds: [displayedExit?.id ?? ''], openQuantity },
  );
  expect((await fetchTriggers()).map(({ trigger_price, amount }) => [trigger_price, amount])).toEqual([
    [priceAt(0.85), undefined],
    [priceAt(0.85), '0.2'],
  ]);
});

test('the take-profit of a part closes this part once if the order is half filled while it is edited', async () => {
  await placeLargePurchase();
  const [order] = await fetchOpenOrders();
  if (!order) throw new Error('There is no order');
  await setManualExits(exitTargetOf(order, { orderId: order.id }), [
    { mode: 'tp', by: 'price', value: priceAt(1.1), quantity: '0.1' },
  ]);
  // The request that edits the order arrives after 1.5 seconds. Before, half of the order is filled.
  const path = `/futureApiHostV2/order/${order.id}`;
  await simulate('faults', { path, kind: 'lateRequest', delay: 1500, times: 1 });
  const editing = editOrder(order, { price: priceAt(0.93), amount: '0.4' }, symbol, editDialogs);
  await new Promise((resolve) => setTimeout(resolve, 900));
  await movePriceTo(0.945);
  expect(await editing).toMatchObject({ status: 'accepted' });
  // The rest is filled in two parts, too. 12 seconds are enough for both.
  await movePriceTo(0.92);
  await simulate('clock', { shift: 12_000 });
  expect(await fetchPositionSize()).toBe('0.4');
  await movePriceTo(1.11);
  expect(await fetchPositionSize()).toBe('0.3');
});
