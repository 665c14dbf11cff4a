import { expect, test } from 'vitest';
import { priceText } from './figureTexts';

test.each([
  [0.00001234, '0.0₄1234'],
  ['64000.5', '64,000.5'],
  // Nobody trades at 0: the price isn't told yet.
  [0, '--'],
  [undefined, '--'],
])('a price of %s reads %s on cards and in records', (price, text) => {
  expect(priceText(price, { base: 'NEW', quote: 'USDT' })).toBe(text);
});
