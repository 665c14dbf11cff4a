import { expect, test } from 'vitest';
import { calcMTGDiyMinInvest, calculateMartingaleMinInvest } from './minimum';

const pair = { precision: 2, amount: 4, precisionCost: 2, limit: { cost: { min: '5' } } };

test.each([
  // 1 + 1 + 2 + 4 shares, each of five times the pair's minimum of 5.
  [3, '2', '200'],
  [3, '1', '100'],
  // The default scale is 2.
  [3, '', '200'],
  [0, '2', '25'],
])('%s safety orders with the scale "%s" require a minimum of %s', (orders, scale, minimum) => {
  // The last argument is the price of the coin.
  expect(calculateMartingaleMinInvest(pair, orders, scale, 10)).toBe(minimum);
});

test('custom shares require 1.2 times the minimum', () => {
  // 3 shares of 5, times 1.2.
  expect(calcMTGDiyMinInvest(pair, [{ shares: 1 }, { shares: '2' }], 10)).toBe('18');
  expect(calcMTGDiyMinInvest(pair, undefined, 10)).toBe('');
});
