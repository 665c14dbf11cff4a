/*
 * Checks how a pushed message changes the orders that the app already holds, without a server. A
 * message is converted to the app's form of an order, then `mergeOrderDataToList` compares it with
 * the list and updates, adds, removes or ignores the order. Pushes can be partial, so a missing
 * field must not be mistaken for an emptied one.
 */
import { expect, test } from 'vitest';
import { noExits } from '@/futures/exits/exit';
import { transferOrderAPIToUI, transferWSSOrderAPIToUI } from './OneClickOrder';
import { order } from './oneClickOrderForTests';
import { mergeOrderDataToList, type OrderListKind } from './orderLists';

test('a push with empty exits removes them, a push without the field keeps them', () => {
  const known = order({ exits: [noExits[0], { mode: 'sl', by: 'price', value: '400' }] });
  // The id is that of `known`, so the message updates it instead of adding an order.
  const commonFields = { hm_order_id: '1', status: 'open', base: 'BTC.PERP', quote: 'USDT' };
  const after = (message: object) =>
    mergeOrderDataToList({
      oldList: [known],
      order: transferOrderAPIToUI({ ...commonFields, ...message }),
    })[0]?.exits;
  expect(after({})).toEqual(known.exits);
  expect(after({ tp_sl_params: '' })).toEqual(noExits);
  // Null counts as a field that was sent, unlike a missing one.
  expect(after({ tp_sl_params: null })).toEqual(noExits);
});

test('applies a side that arrives with a later push', () => {
  const last = order({ isSideUnknown: true });
  // The message has no id. `last` provides it, so that the result still matches the order in the
  // list.
  const now = transferWSSOrderAPIToUI({ hm_order_data: { portfolio: [{ side: 'SELL' }] } }, last);
  expect(mergeOrderDataToList({ oldList: [last], order: now })).toMatchObject([
    { side: 'SELL', isSideUnknown: false },
  ]);
});

test.each([
  ['adds a new order at the top', 'running', { hm_order_id: '9', create_time: 9 }, '9 3 2'],
  ['ignores an older order that is not in the list', 'running', { hm_order_id: '9', create_time: 1 }, '3 2'],
  ['removes an ended order', 'running', { hm_order_id: '3', status: 'closed' }, '2'],
  [
    'does not list a pending order as a position',
    'running',
    { hm_order_id: '9', create_time: 9, is_waiting_limit: true },
    '3 2',
  ],
  // Orders are filled by default. `waiting_trigger` is the list of pending orders.
  ['removes a filled order from the pending ones', 'waiting_trigger', { hm_order_id: '2' }, '3'],
] as const)('%s', (_name, subStatus: OrderListKind, change, ids) => {
  const oldList = [order({ hm_order_id: '3', create_time: 3 }), order({ hm_order_id: '2', create_time: 2 })];
  // Without a `create_time` in `change`, the order has the default of 1 and looks older than both
  // others. It is still removed where expected, as known orders are matched by id.
  const list = mergeOrderDataToList({ oldList, order: order(change), subStatus });
  // Joining the ids checks their sequence as well: "9 3 2" is latest first.
  expect(list.map(({ hm_order_id }) => hm_order_id).join(' ')).toBe(ids);
});
