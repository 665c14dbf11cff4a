import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { formatNumber, type NumOptions } from './formatNumber';
import { type Numeric, SafeDecimal } from './SafeDecimal';

export interface NumberFormatOptions extends Pick<NumOptions, 'precision' | 'rounding' | 'sign'> {
  locale?: string;
}

/** Numbers with all decimals that were asked for, in the language of the app. */
export const NumberFormatter = {
  format: (value: Numeric, { locale, ...options }: NumberFormatOptions = {}): string =>
    formatNumber(value, locale ?? getTradeDependencyInstance().getLocale(), { ...options, pad: true }),
};

/**
 * A price or a bound as a request carries it: plain digits, never an exponent. What is missing stays missing, and what
 * is no number stays for the server to refuse: "0" would be a price.
 */
export const FormatNumStr = <Value extends Numeric | null | undefined>(
  value: Value,
): string | Extract<Value, null | undefined> => {
  if (value === null || value === undefined) return value as Extract<Value, null | undefined>;
  const text = String(value);
  return text.trim() === '' || Number.isNaN(Number(text)) ? text : new SafeDecimal(value).toFixed();
};
