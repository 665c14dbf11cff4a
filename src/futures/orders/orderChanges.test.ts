import { expect, test } from 'vitest';
import { changeOf } from './useOrderStateChanged';

const order = { type: 'LIMIT', isOpen: true, qty: '2', filled: '0' } as const;
const market = { ...order, type: 'MARKET_QTY', isOpen: false } as const;

test.each([
  ['a new order', order, undefined, undefined],
  ['one that fills', { ...order, filled: '1' }, '2', undefined],
  ['one that was cut', { ...order, qty: '1.5' }, '2', 'qtyChangedNotComplete'],
  ['one that was cut to its filled part', { ...order, qty: '1', isOpen: false }, '2', 'qtyChangedComplete'],
  ['one that its user has cancelled', { ...order, isOpen: false }, '2', undefined],
  ['a market order that fills', { ...market, filled: '2' }, undefined, undefined],
  ['a market order without a match', market, undefined, 'marketBeenIOCCancelled'],
  [
    'one by value without a match',
    { ...market, type: 'MARKET', qty: '0' },
    undefined,
    'marketBeenIOCCancelled',
  ],
  [
    'a market order of which nobody tells what it has traded',
    { ...market, filled: 'NaN' },
    undefined,
    undefined,
  ],
  ['a market order that fills in part', { ...market, filled: '1' }, undefined, 'marketBeenIOCComplete'],
] as const)('%s', (_name, now, qtyBefore, change) => {
  expect(changeOf(now, qtyBefore)).toBe(change);
});
