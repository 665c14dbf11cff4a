import { expect, test } from 'vitest';
import { formatNumber } from '@/network/number/formatNumber';
import { priceFormat } from './priceFormat';

test.each<[number, Parameters<typeof priceFormat>[0], string]>([
  [0.00001234, { precision: 10 }, '0.0₄123400'],
  [64000.5, { precision: 2 }, '64,000.50'],
  // If the precision is unknown, all decimals are shown, without trailing zeros.
  [0.00001234, { precision: 2, isPrecisionUnknown: true }, '0.0₄1234'],
  [1.5, undefined, '1.5'],
])('formats a price of %d for the pair %o', (price, pair, text) => {
  expect(formatNumber(price, 'en', priceFormat(pair))).toBe(text);
});
