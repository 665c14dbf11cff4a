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
  const roundedUnits = (value: number, divisor: number) => Number((value / divisor).toFixed(decimals));
  return (value: number) => {
    let [divisor, unit] = [1, ''];
    // Takes the next unit as long as the value reaches it. It is rounded in the last unit before: 999,999 is 1,000K, and so 1M.
    for (const [from, nextDivisor, nextUnit] of unitsOf(locale))
      if (roundedUnits(Math.abs(value), divisor) * divisor >= from) [divisor, unit] = [nextDivisor, nextUnit];
    // As with the notation "compact", 4 digits have no separator.
    const useGrouping = roundedUnits(Math.abs(value), divisor) >= 10_000;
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
