import { compactUnits } from '@/base/texts/generated/intl/compactUnits';
import { numberFormatOf } from '@/network/number/numberFormatOf';

/**
 * Rows with the lowest value of a unit, its divisor and its text, in ascending order, such as [1000, 1000, "K"]. Both numbers are
 * usually the same. But in Spanish, for example, billions have their own unit only from 10 billion on.
 */
const unitsOf = (locale: string) =>
  compactUnits[locale] ?? compactUnits[locale.split('-', 1)[0] ?? ''] ?? compactUnits.en ?? [];

/** Returns a function that formats numbers like "1.23M". */
const shorten = (locale = 'en', options: Intl.NumberFormatOptions = {}) => {
  const { maximumFractionDigits: decimals = 0 } = options;
  /** The number that is displayed before the unit, without its sign: 1.23 of "1.23M". */
  const displayedNumber = (value: number, divisor: number) =>
    Number((Math.abs(value) / divisor).toFixed(decimals));
  return (value: number) => {
    // The largest unit that the value has reached so far.
    let [divisor, unit] = [1, ''];
    for (const [from, nextDivisor, nextUnit] of unitsOf(locale)) {
      // Rounding can reach the next unit: without decimals, 999,999 would be "1000K", and so becomes "1M".
      const roundedValue = displayedNumber(value, divisor) * divisor;
      if (roundedValue >= from) [divisor, unit] = [nextDivisor, nextUnit];
    }
    // As with the notation "compact", 4 digits have no separator.
    const useGrouping = displayedNumber(value, divisor) >= 10_000;
    const format = numberFormatOf(locale, { ...options, notation: 'standard', useGrouping });
    return format.format(value / divisor) + unit;
  };
};

/** A replacement for iPhones, which ignore the notation "compact" and write 1,234,567 instead of 1.23M. */
export const NumberFormat = new Proxy(Intl.NumberFormat, {
  construct: (Plain, [locale, options]: [string?, Intl.NumberFormatOptions?]) => {
    const format = new Plain(locale, options);
    return options?.notation === 'compact'
      ? Object.defineProperty(format, 'format', { value: shorten(locale, options) })
      : format;
  },
});
