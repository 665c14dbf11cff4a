import { expect, test } from 'vitest';
import { formatNumber, type NumOptions } from './formatNumber';

test.each<[number | string | undefined, NumOptions, string]>([
  [1234567.891, {}, '1,234,567.891'],
  // By default, further decimals are cut off.
  [1234567.891, { grouping: false, precision: 1 }, '1234567.8'],
  // Calculated numbers have rounding errors.
  [671.9688 / 0.01, { precision: 2 }, '67,196.88'],
  [-0.1 - 0.2, { precision: 2, rounding: 'floor' }, '-0.3'],
  [2 / 3, { precision: 16 }, '0.6666666666666666'],
  [1.5, { precision: 3, pad: true }, '1.500'],
  [68_524.26, { precision: 8, pad: true }, '68,524.26000000'],
  // Pairs whose decimals are unknown pass `undefined`: the value keeps its own.
  [68_524.26, { precision: undefined, pad: true }, '68,524.26'],
  // Without a precision, `pad` keeps up to eight decimals, or the first four digits of tiny values.
  [0.000000001234567, { pad: true }, '0.000000001234'],
  [-0.001, { style: 'percent' }, '-0.1%'],
  // A number that is rounded to 0 has no sign.
  [-0.001, { short: true }, '0'],
  [0.001, { precision: 2, sign: 'always', pad: true }, '0.00'],
  [0.0251, { style: 'percent', precision: 1, rounding: 'ceil', sign: 'always' }, '+2.6%'],
  [0.0000012, { subscriptZeros: true }, '0.0₅12'],
  [1_250_000, { short: true, coin: 'BTC' }, '1.25M BTC'],
  // Dollars have two decimals or none, unless `pad` is false.
  [12.5, { coin: 'USDT' }, '12.50 USDT'],
  ['12.0', { precision: 8, coin: 'USDT' }, '12 USDT'],
  [12.5, { pad: false, coin: 'USDT' }, '12.5 USDT'],
  // `of` affects the format like `coin`, but the unit isn't written.
  [12.5, { of: 'USDT' }, '12.50'],
  [12.5, { coin: 'BTC' }, '12.5 BTC'],
  // Invalid texts count as 0, missing values don't.
  ['None', {}, '0'],
  [undefined, {}, '--'],
  [Number.NaN, { style: 'percent', sign: 'always' }, '--'],
  // Division by 0.
  [1 / 0, { style: 'percent' }, '--'],
])('formats %s with %o as %s', (value, options, text) =>
  expect(formatNumber(value, 'en', options)).toBe(text),
);

test('uses the separators of the language', () => {
  expect(formatNumber(1234.5, 'de')).toBe('1.234,5');
  expect(formatNumber(0.003, 'de', { style: 'percent' })).toBe('0,3\u00A0%');
});

test.each([
  ['en', 181_598.05, '181.60K'],
  ['en', 99_999.9, '100.00K'],
  // German has no abbreviation for thousands, so the decimals are omitted from 10,000.
  ['de', 181_598.05, '181.598'],
  // Abbreviated formats have no separator below 10,000.
  ['de', 9598.05, '9598,05'],
  ['de', 1_815_980, '1,82\u00A0Mio.'],
  ['ja', 181_598.05, '18.16万'],
])('abbreviates in %s: %d is %s', (locale, value, text) =>
  expect(formatNumber(value, locale, { short: true, pad: true })).toBe(text),
);

test('keeps sign, number and unit in order in right-to-left languages', () => {
  expect(formatNumber(7.5, 'ar', { coin: 'BTC' })).toBe('\u20667.5 BTC\u2069');
  expect(formatNumber(-7.5, 'ar')).toBe('\u2066-7.5\u2069');
  // The word follows its number, read from right to left.
  expect(formatNumber(3.52e9, 'ar', { short: true })).toBe('\u2067\u20663.52\u2069\u00A0مليار\u2069');
});
