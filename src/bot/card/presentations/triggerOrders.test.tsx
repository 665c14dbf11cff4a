/*
 * Checks that a positive stop takes precedence over the average fill price.
 */
import { expect, test } from 'vitest';
import { stopPriceOf } from './triggerOrders';

test('shows the stop price of an order, or its fill price if it has no stop', () => {
  expect(stopPriceOf({ stop: 5, filled_value: 150, amount: 3 })).toBe(5);
  // A stop of 0 counts as unset: 150 / 3 = 50.
  expect(stopPriceOf({ stop: 0, filled_value: 150, amount: 3 })).toBe(50);
});
