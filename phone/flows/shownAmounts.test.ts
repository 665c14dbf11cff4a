import { expect, test } from 'vitest';
import { findWrongAmounts } from './shownAmounts';

const moved = new Map([['USDT', [1035.312, 2.5]]]);

test.each([
  ['Closed: you got 1,035.31 USDT', []],
  ['Closed: you got 1,037.92 USDT', ['1,037.92 USDT']],
  // Only the first sentence states what has moved.
  ['3.50 USDT went back. Leaving earlier costs 0.50 USDT · About 0.02 USDT a day', ['3.50 USDT']],
  // No BTC has moved, so the app has converted this amount.
  ['Worth 0.01 BTC', []],
  // The user typed it.
  ['It trades with 400 USDT', []],
])('compares the amounts in "%s" with the ledger', (text, wrong) => {
  expect(findWrongAmounts([text], moved, [400])).toEqual(wrong);
});
