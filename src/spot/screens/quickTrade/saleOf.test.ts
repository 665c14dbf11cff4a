import { expect, test } from 'vitest';
import { saleOf } from './saleOf';

// Everything bought is sold at twice the price, except for a fee that was paid in the coin itself. The quantity is rounded down,
// the price up.
const bought = { filled_amount: 10.559, avgDealPrice: 0.123456, fee: 0.05, feeCoin: 'USDT' };
test.each([
  ['a fee in USDT', {}, { amount: '10.55', price: '0.24692' }],
  ['a fee in the bought coin', { feeCoin: 'A' }, { amount: '10.5', price: '0.24692' }],
  ['nothing bought', { filled_amount: 0 }, undefined],
])('calculates the sale after a purchase with %s', (_, more, sale) => {
  const order = { base: 'A', exchangeCustomOrder: { ...bought, ...more } } as Parameters<typeof saleOf>[1];
  // The first argument contains the decimals of quantities and prices.
  expect(saleOf({ amount: 2, precision: 5 }, order)).toEqual(sale);
});
