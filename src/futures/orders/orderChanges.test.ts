/*
 * Checks which notice, if any, `orderChangeOf` picks from an order's current record and the
 * quantity it had before. The rows vary two base records, an open limit order and a market order
 * that is no longer open, so each spells out only what differs.
 */
import { expect, test } from 'vitest';
import { orderChangeOf } from './useOrderStateChanged';

const order = { type: 'LIMIT', isOpen: true, qty: '2', filled: '0' } as const;
/** "IOC" (immediate or cancel): the exchange cancels what a market order can't fill immediately. */
const market = { ...order, type: 'MARKET_QTY', isOpen: false } as const;

// `undefined` as the last value means no notice. A drop from 2 to 1.5 counts as a reduction, while
// an order that ends with its quantity still 2 gives none.
test.each([
  ['a new order', order, undefined, undefined],
  ['a partially filled order', { ...order, filled: '1' }, '2', undefined],
  ['a reduced order', { ...order, qty: '1.5' }, '2', 'qtyChangedNotComplete'],
  [
    'a reduced order that is no longer open',
    { ...order, qty: '1', isOpen: false },
    '2',
    'qtyChangedComplete',
  ],
  ['an order cancelled by the user', { ...order, isOpen: false }, '2', undefined],
  ['a filled market order', { ...market, filled: '2' }, undefined, undefined],
  ['a market order without a match', market, undefined, 'marketBeenIOCCancelled'],
  [
    'a market order by value without a match',
    { ...market, type: 'MARKET', qty: '0' },
    undefined,
    'marketBeenIOCCancelled',
  ],
  ['a market order with an unknown filled quantity', { ...market, filled: 'NaN' }, undefined, undefined],
  ['a partially filled market order', { ...market, filled: '1' }, undefined, 'marketBeenIOCComplete'],
] as const)('%s (%o, quantity before: %s) results in the notice %s', (_name, now, qtyBefore, change) => {
  expect(orderChangeOf(now, qtyBefore)).toBe(change);
});
