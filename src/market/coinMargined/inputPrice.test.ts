/*
 * Pins the exact decimal string that inverting an entered price yields.
 */
import { expect, test } from 'vitest';
import { parseInputPriceToReal } from './inputPrice';

test('converts an entered price to that of the traded pair', () => {
  // 1 ÷ 50,010.
  expect(parseInputPriceToReal('50010', 16, 'coin_margin')).toBe('0.0000199960007998');
  // Zero is rejected before the mode matters, so nothing divides by it.
  expect(parseInputPriceToReal('0', 2)).toBeUndefined();
});
