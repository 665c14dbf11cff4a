/*
 * Checks how amounts are split and signed, how dates a month apart are found, and how colours are
 * mixed. Amounts go through the real `formatNumber`, bound to a locale by `formatIn`, so the
 * expected texts also depend on its rounding and separators. The month test sets the clock itself,
 * and the hook after each test restores the real one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { getDecimalDisplay, incomeText } from './decimalDisplay';
import { generateGradient } from './generateGradient';
import { getCurrentAndNextMonth, getMonthName } from './months';

afterEach(() => void vi.useRealTimers());

const formatIn = (locale: string) => (value: Numeric, options?: NumOptions) =>
  formatNumber(value, locale, options);

// The split amount has no sign. Amounts above 10 have two decimals, from 1 to 10 four, and below 1 as many as they need.
test.each([
  ['-12.5', 'en', 12, '50', '12.50'],
  ['10', 'en', 10, '0000', '10.0000'],
  ['10.01', 'en', 10, '01', '10.01'],
  ['0.00021', 'en', 0, '00021', '0.00021'],
  ['1234.567', 'de', 1234, '56', '1.234,56'],
  [undefined, 'en', 0, '', '0'],
  ['NaN', 'en', 0, '', '--'],
])('splits %s in the locale %s', (value, locale, integerDisplay, decimalDisplay, fullDisplay) => {
  // The German row shows that surplus decimals are cut, not rounded: 1234.567 ends in "56".
  expect(getDecimalDisplay(value, formatIn(locale))).toMatchObject({
    integerDisplay,
    decimalDisplay,
    fullDisplay,
  });
});

test('shows a plus for positive amounts only', () =>
  expect(['0.5', '0', 'NaN'].map((value) => incomeText(value, formatIn('en')))).toEqual(['+0.5', '0', '--']));

test('finds the same day of the next month, or its last day if it is shorter, and names months by locale', () => {
  vi.useFakeTimers({ now: new Date(2027, 0, 31, 12) });
  // February 2027 has no day 31, so the result is its last day, the 28th.
  expect(getCurrentAndNextMonth().next).toEqual({ year: 2027, month: 2, day: 28 });
  vi.setSystemTime(new Date(2026, 11, 24, 12));
  expect(getCurrentAndNextMonth().isNextMonthCrossYear).toBe(true);
  expect([getMonthName(3, 'de'), getMonthName(3, 'en-US')]).toEqual(['März', 'Mar']);
});

test('interpolates colours', () => {
  // The middle colour is halfway: FF gives 127.5, rounded to 128 or "80", and 01 gives 0.5,
  // rounded to "01".
  expect(generateGradient(['#000000', '#FF8001'], 3)).toEqual(['#000000', '#804001', '#FF8001']);
  expect(generateGradient(['#000000', '#FF8001'], 1)).toEqual(['#000000']);
});
