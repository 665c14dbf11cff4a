/*
 * Checks that the fee reduces the payout in both directions.
 */
import { expect, test } from 'vitest';
import { marketOrderPayout } from './marketOrderPayout';

// Buying: 1000 × 0.999 ÷ 100 = 9.99. Selling: 10 × 0.999 × 100 = 999.
test.each([
  ['buy', '1000', '9.99'],
  ['sell', '10', '999'],
])('at a price of 100, a %s of %s pays out %s after the fee', (side, amount, received) => {
  const trade = { isBuy: side === 'buy', amount, price: 100, feeRate: '0.001' };
  expect(marketOrderPayout(trade).toFixed()).toBe(received);
});
