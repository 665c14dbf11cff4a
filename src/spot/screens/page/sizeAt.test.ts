/*
 * Checks the largest affordable purchase with a fee, without one, and without a price.
 */
import { expect, test } from 'vitest';
import { maxPurchase } from './sizeAt';

test.each([
  // With the fee, a coin costs 100.1.
  ['1001', '100', '0.001', '10'],
  ['1001', '100', undefined, '10.01'],
  ['1001', '', '0.001', '0'],
])('calculates the largest purchase with %s USDT at %s, including a fee of %s: %s', (...row) => {
  const [available, price, feeRate, maxQuantity] = row;
  // Compared as text, so 10.01 must come out exactly.
  expect(maxPurchase(available, price, feeRate).toFixed()).toBe(maxQuantity);
});
