/*
 * Checks how amounts convert to smallest units and back, how prices and fees are calculated, and
 * how the wallet displays the results. Amounts are passed as texts, since a JavaScript number
 * would lose digits of the long ones. The formatters come from a hook, so they are taken from
 * `renderHook`, while the other functions are called directly.
 */
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { convertEthToWei, toWalletNormalPrice, toWholeTokens, useWalletFormatters } from './amounts';
import { calculateNetworkFeeWithDecimal } from './operations/fees';

test.each([
  ['1.5', 18, '1500000000000000000'],
  ['0.1234569', 6, '123456'],
  ['12.9', 0, '12'],
  ['123456789.123456789123456789', 18, '123456789123456789123456789'],
])('converts %s with %i decimals into %s units, rounded down', (amount, decimals, units) => {
  expect(convertEthToWei(amount, decimals)).toBe(units);
});

test('converts units back without loss, and returns NaN if the decimals are unknown', () => {
  expect(toWholeTokens('123456789123456789123456789', 18)).toBe('123456789.123456789123456789');
  expect(toWholeTokens('12', 0)).toBe('12');
  expect(toWholeTokens('12', undefined)).toBe('NaN');
});

// Prices from 1,000 have 2 decimals, from 10 have 4, and from 1 have 5. Lower ones have 4 significant digits.
test.each([
  ['1.2345678', '1.23456'],
  ['12.345678', '12.3456'],
  ['3124.559', '3124.55'],
  ['0.000123456', '0.0001234'],
  // A missing price becomes the default fallback.
  ['', '0'],
  ['NaN', 'NaN'],
])('rounds the price %s to %s', (price, text) => {
  // Digits are cut off: 12.345678 becomes 12.3456, although 12.3457 is nearer.
  expect(toWalletNormalPrice(price)).toBe(text);
});

test('adds both fees, and returns NaN if one of them is unknown', () => {
  const fees = { base_fee: '12000000000', priority_fee: '1000000000' };
  // 13 gwei for each of 21,000 units of gas.
  expect(calculateNetworkFeeWithDecimal(fees, '21000')).toBe('0.000273');
  // An empty fee counts as unknown, not as 0, so no total is shown that is too low.
  expect(calculateNetworkFeeWithDecimal({ ...fees, priority_fee: '' }, '21000')).toBe('NaN');
  expect(calculateNetworkFeeWithDecimal(fees, undefined)).toBe('NaN');
});

test('formats amounts of any size, and "--" for unknown ones', () => {
  const { amount, roughly, exact, price, percent, profit } = renderHook(useWalletFormatters).result.current;
  const amounts = ['0.0000123', '0.00123', '0.00000005', '3.512345678', '1239567891.234', '0', 'NaN'];
  // The small digit counts the zeros after the point: 0.0₄123 is 0.0000123.
  const small = ['0.0₄123', '0.00123', '0.0₇5'];
  expect(amounts.map(amount)).toEqual([...small, '3.512345678', '1,239,567,891.234', '0', '--']);
  // Rounding to the nearest would give 3.51235 and 1.24B, which is more than the amount.
  expect(amounts.map(roughly)).toEqual([...small, '3.51234', '1.23B', '0', '--']);
  expect(exact('3.512345678901234567')).toBe('3.512345678901234567');
  expect(['0.00000231', '3124.553', undefined].map(price)).toEqual(['$0.0₅231', '$3,124.55', '--']);
  // `percent` takes options as its second parameter. Passed to `map` directly, it would get the
  // index there, which replaces the default that adds the plus sign.
  expect(['12.5', '-0.014', 'NaN'].map((value) => percent(value))).toEqual(['+12.50%', '-0.01%', '--']);
  // Profits below a cent have no percentage.
  expect([profit('120', '12.5'), profit('0.005', '3'), profit('NaN')]).toEqual([
    '+$120.00 (+12.50%)',
    '<$0.01',
    '--',
  ]);
});
