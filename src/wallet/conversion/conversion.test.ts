import { expect, test } from 'vitest';
import { orderOfConversion } from './conversion';

// `undefined` stands for the exchange's default market, which has market orders.
test.each([
  ['buy', undefined, { marketParam: { type: 'market', spending: '210' } }],
  ['sell', undefined, { marketParam: { type: 'market', amount: '210' } }],
  // This market has no market orders, so the limit is 5% beyond the price. At 105, 210 USDT buy 2 BTC.
  ['buy', 'elsewhere', { customParam: { type: 'limit', price: '105', amount: '2' } }],
  ['sell', 'elsewhere', { customParam: { type: 'limit', price: '95', amount: '210' } }],
] as const)('converts a %s on the market %s into the order %o', (side, market, order) => {
  const conversion = { base: 'BTC', quote: 'USDT', side, amount: '210', price: '100' };
  expect(orderOfConversion(conversion, market)).toMatchObject(order);
});
