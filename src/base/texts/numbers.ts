import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import { numberFormatOf } from '@/network/number/numberFormatOf';
import type { Numeric } from '@/network/number/SafeDecimal';
import { localeData } from './localeData';
import { useLocale } from './translate';

/**
 * Formats a plain number in a message, such as the limit in an error text. Shows at most ten decimals, or ten digits for values
 * between -1 and 1. Unknown values read "--". For more digits, or to add a coin, use `$num`.
 */
export const $stn = (value: number | string, options: Intl.NumberFormatOptions = {}): string => {
  const number = Number(value);
  if (!Number.isFinite(number)) return '--';
  const digits = Math.abs(number) > 1 ? { maximumFractionDigits: 10 } : { maximumSignificantDigits: 10 };
  const { locale } = localeData.read();
  return numberFormatOf(locale, { ...digits, ...options }).format(number);
};

/** Formats a number in the user's language. */
export type FormatNum = (value: Numeric | null | undefined, options?: NumOptions) => string;

/** For code outside of views. Uses the current language. */
export const $num: FormatNum = (value, options) => formatNumber(value, localeData.read().locale, options);

/** One function for each language, so that it stays the same between renders. */
const formatters = new Map<string, FormatNum>();

const formatterIn = (locale: string): FormatNum => {
  const formatter: FormatNum =
    formatters.get(locale) ?? ((value, options) => formatNumber(value, locale, options));
  formatters.set(locale, formatter);
  return formatter;
};

/** For views, which render again when the language changes. */
export const useNum = (): FormatNum => formatterIn(useLocale());
