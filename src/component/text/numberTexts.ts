import { useLocale } from '@/base/texts/translate';
import { localNumber } from '@/network/number/localNumber';

/** A small number without an exponent: 1.5e-7 as 0.00000015. From 1e21 on the exponent stays. */
export const toNonExponential = (value: number | string): string => {
  const text = String(value);
  const [, fraction = '', exponent] = /\d(?:\.(\d*))?e([+-]?\d+)/.exec(text) ?? [];
  if (exponent === undefined) return text;
  const decimals = fraction.length - Number(exponent);
  return Number(value).toFixed(Math.min(Math.max(decimals, 0), 100));
};

/** Writes numbers as the language does, and leaves every decimal as it is. */
export const useNumberFormatter = () => {
  const locale = useLocale();
  return (value: number | string, { useGrouping = true }: { useGrouping?: boolean } = {}) =>
    localNumber(toNonExponential(value), locale, useGrouping);
};

/** "." or ",", by the way in which a formatter writes 0.1. */
export const getDecimalSeparator = (formatNumber: (value: number) => string): string =>
  /[^\d\u2066\u2069]+/.exec(formatNumber(0.1))?.[0] ?? '.';
