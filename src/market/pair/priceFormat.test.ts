import { expect, test } from 'vitest';
import { formatNumber } from '@/network/number/formatNumber';
import { priceFormat } from './priceFormat';

test.each<[number, Parameters<typeof priceFormat>[0], string]>([
  [0.00001234, { precision: 10 }, '0.0₄123400'],
  [64000.5, { precision: 2 }, '64,000.50'],
  // Nobody told how many decimals it has: none are added, and none cut.
  [0.00001234, { precision: 2, isPrecisionUntold: true }, '0.0₄1234'],
  [1.5, undefined, '1.5'],
])('a price of %d reads the same wherever its pair is shown: %o', (price, pair, text) => {
  expect(formatNumber(price, 'en', priceFormat(pair))).toBe(text);
});
