import { useLocale } from '@/base/texts/translate';
import { localNumber } from '@/network/number/localNumber';

/** Formats a small number without an exponent: 1.5e-7 becomes 0.00000015. From 1e21 on, the exponent stays. */
export const toNonExponential = (value: number | string): string => {
  const text = String(value);
  const [, fraction = '', exponent] = /\d(?:\.(\d*))?e([+-]?\d+)/.exec(text) ?? [];
  if (exponent === undefined) return text;
  const decimals = fraction.length - Number(exponent);
  return Number(value).toFixed(Math.min(Math.max(decimals, 0), 100));
};

/** Formats numbers for the user's language and keeps all decimals. */
export const useNumberFormatter = () => {
  const locale = useLocale();
  return (value: number | string, { useGrouping = true }: { useGrouping?: boolean } = {}) =>
    localNumber(toNonExponential(value), locale, { isGrouped: useGrouping });
};

/** The decimal separator, "." or ",", taken from how the formatter writes 0.1. Skips the marks around numbers in Arabic texts. */
export const getDecimalSeparator = (formatNumber: (value: number) => string): string =>
  /[^\d\u2066\u2069]+/.exec(formatNumber(0.1))?.[0] ?? '.';
