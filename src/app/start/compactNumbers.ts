import { compactUnits } from '@/base/texts/generated/intl/compactUnits';
import { numberFormatOf } from '@/network/number/numberFormatOf';

/** Rows of lowest value, divisor and unit, such as [1000, 1000, "K"], in ascending order. */
const unitsOf = (locale: string) =>
  compactUnits[locale] ?? compactUnits[locale.split('-', 1)[0] ?? ''] ?? compactUnits.en ?? [];

const shorten = (locale = 'en', options: Intl.NumberFormatOptions = {}) => {
  const { maximumFractionDigits: decimals = 0 } = options;
  const roundedUnits = (value: number, divisor: number) => Number((value / divisor).toFixed(decimals));
  return (value: number) => {
    let [divisor, unit] = [1, ''];
    // Selects the last unit that the rounded value reaches: 999,999 is 1M, not 1,000K.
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
