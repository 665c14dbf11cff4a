import { expect, test } from 'vitest';
import { priceText } from './figureTexts';

test.each([
  // The subscript is the number of zeros after the decimal point.
  [0.00001234, '0.0₄1234'],
  ['64000.5', '64,000.5'],
  // A price of 0 means that the server has none yet.
  [0, '--'],
  [undefined, '--'],
])('shows a price of %s as %s', (price, text) => {
  expect(priceText(price, { base: 'NEW', quote: 'USDT' })).toBe(text);
});
