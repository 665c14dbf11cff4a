/*
 * Checks the number helpers from input to final text, including the exact digits, signs and
 * separators. The first tests use the decimal class directly, and the tables then run the helpers
 * built around it. Locales are passed explicitly, so no app language has to be set up. The last
 * test replaces the formatter with a stub to see which arguments reach it.
 */
import { expect, test } from 'vitest';
import { getPrecisionQty } from '@/network/spare/figures';
import { NumberCommonUtils } from './NumberCommonUtils';
import { FormatNumStr, NumberFormatter } from './NumberFormatter';
import { SafeDecimal } from './SafeDecimal';

const { ROUND_CEIL, ROUND_FLOOR } = SafeDecimal;
const utils = NumberCommonUtils;

test('empty and invalid texts count as 0, also in calculations', () => {
  for (const nothing of ['', 'None']) expect(new SafeDecimal(nothing).toFixed()).toBe('0');
  const given: Record<string, string> = { fee: '' };
  // `plus` builds its operand with the constructor of the left value, so '' is read as 0 here too.
  // Plain decimal.js would throw.
  expect(new SafeDecimal('1.5').plus(given.fee ?? '').toFixed()).toBe('1.5');
});

test('division truncates after 100 digits', () => {
  // The zero before the point isn't a significant digit, so all 100 digits are sixes. Rounding to
  // nearest would end in 7.
  expect(new SafeDecimal(-2).div(3).toString()).toBe(`-0.${'6'.repeat(100)}`);
});

// The calls run while the table is built, so one that throws stops the whole file from loading,
// not just its row.
test.each([
  [utils.formatterDecimalToStr(1.23456, 2, ROUND_CEIL), '1.24'],
  [utils.formatterDecimalToStr('1.23456', 2, ROUND_FLOOR), '1.23'],
  [utils.formatterDecimalToStr(-1.23456, 2, ROUND_FLOOR), '-1.24'],
  [utils.formatterDecimalToStr('1.50', 4), '1.5'],
  [utils.formatterDecimalToStr(0, 4), '0'],
  [utils.formatterDecimalToStr(undefined, 4), ''],
  [utils.toFix(new SafeDecimal(2), 3), '2.000'],
  [utils.toFix(-0.001, 2), '0.00'],
  [utils.effectiveDecimal('0.12300', 5), '0.123'],
  [utils.toNormalPrice(1e-7), '0.0000001'],
  [utils.toNormalPrice('-0.000000001234'), '-0.000000001234'],
  [utils.toNormalPrice('123456789012345678901234567890'), '123456789012345678901234567890'],
  // The flags add a sign, and remove trailing zeros.
  [utils.toPercent(12.5, true, true), '+12.5%'],
  [utils.toPercent(12.5), '12.50%'],
  [utils.toPercent(-0.001, true, true), '0%'],
  [utils.complementDigit(0, 2), '00'],
  [utils.str2number('None'), 0],
  [utils.getPrecision('1.230'), 2],
  [utils.toShortString('en', 1_234_567), '1.23M'],
  [FormatNumStr(1e21), '1000000000000000000000'],
  [FormatNumStr('1e-7'), '0.0000001'],
  [FormatNumStr(''), ''],
  [FormatNumStr(undefined), undefined],
  // Invalid prices stay as they are, so that the server rejects them.
  [FormatNumStr('1,5'), '1,5'],
])('number functions return %s', (text, expected) => {
  expect(text).toBe(expected);
});

test.each([
  [{ precision: 2, locale: 'en' }, '1,234,567.89'],
  [{ precision: 2, locale: 'de' }, '1.234.567,89'],
  [{ precision: 8, rounding: 'floor', sign: 'always', locale: 'en' }, '+1,234,567.89100000'],
  // The marks keep the number in order within right-to-left texts.
  [{ locale: 'ar' }, '\u20661,234,567.891\u2069'],
  [{ locale: 'hi' }, '12,34,567.891'],
  [{ locale: 'fr' }, '1\u202F234\u202F567,891'],
] as const)('formats a number with %o', (options, expected) => {
  // Without a precision, padding adds nothing: 891 stays three decimals.
  expect(NumberFormatter.format('1234567.891', options)).toBe(expected);
});

test("formats a quantity with the caller's number formatter", () => {
  const num = (value: unknown, options: object) => JSON.stringify([value, options]);
  // The text also fixes the key order: `numOptions` first, then `precision`.
  expect(getPrecisionQty({ val: 1, $num: num, precision: 3, numOptions: { grouping: false } })).toBe(
    '[1,{"grouping":false,"precision":3}]',
  );
});
