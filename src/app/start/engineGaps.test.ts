/*
 * Feeds the same locales and numbers to each replacement and to the engine's built-in class, and
 * compares the results. The expected values therefore come from the engine that runs the test, and
 * change with its language data.
 */
import { expect, test } from 'vitest';
import { languages } from '@/base/texts/generated/languages';
import { NumberFormat } from './compactNumbers';
import { PluralRules } from './pluralRules';

// Replacements for functions that the phones' JavaScript engines lack. They are compared with the built-in ones of this engine.

const locales = Object.keys(languages);
/**
 * Keyed by locale, so that a failed comparison shows which language differs.
 */
const byLocale = (write: (locale: string) => unknown) =>
  Object.fromEntries(locales.map((locale) => [locale, write(locale)]));

test('phones and browsers select the same plural forms in all languages', () => {
  // Covers 0 to 1199 without gaps, then fractions, large round numbers and a negative one, as
  // plural rules can depend on last digits, decimals and size.
  const counts = [...Array(1200).keys(), 0.5, 1.5, 2.25, 10_000, 1_000_000, 1_000_001, 2_500_000, -1];
  const chosenBy = (Rules: new (locale: string) => { select: (count: number) => string }) =>
    byLocale((locale) => {
      const rules = new Rules(locale);
      return counts.map((count) => rules.select(count));
    });
  expect(chosenBy(PluralRules)).toEqual(chosenBy(Intl.PluralRules));
});

test('iPhones and browsers shorten numbers alike in all languages', () => {
  // Powers from 1 to 10 to the 14th. The factor 9.99999 tests rounding into the next unit: 999,999
  // would be 1000K with two decimals, and has to become 1M.
  const powers = Array.from({ length: 15 }, (_, power) => 10 ** power);
  const numbers = [
    0,
    0.5,
    ...powers.flatMap((power) => [power, power * 1.2345, power * 9.99999, power * -2]),
  ];
  const options = { notation: 'compact', numberingSystem: 'latn' } as const;
  const writtenBy = (Format: typeof Intl.NumberFormat) =>
    byLocale((locale) =>
      [0, 2].map((minimumFractionDigits) => {
        const format = new Format(locale, { ...options, minimumFractionDigits, maximumFractionDigits: 2 });
        return numbers.map((number) => format.format(number));
      }),
    );
  expect(writtenBy(NumberFormat)).toEqual(writtenBy(Intl.NumberFormat));
});
