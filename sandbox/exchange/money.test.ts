/*
 * Checks that amounts survive parsing and formatting as exact decimal text.
 */
import { expect, test } from 'vitest';
import { formatMoney, parseMoney } from './money';

test.each([
  [0.1, '0.1'],
  [1234.56, '1234.56'],
  [-0.07, '-0.07'],
  [2.5e-7, '0.00000025'],
  // Amounts have 18 decimals.
  ['0.1234567890123456789', '0.123456789012345678'],
])('reads %s without rounding errors', (value, text) => {
  // An amount that can't be parsed makes the comparison below fail with `false`.
  const amount = parseMoney(value);
  expect(amount !== undefined && formatMoney(amount)).toBe(text);
});
