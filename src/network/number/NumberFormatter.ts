import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { formatNumber, type NumOptions } from './formatNumber';
import { type Numeric, SafeDecimal } from './SafeDecimal';

export interface NumberFormatOptions extends Pick<NumOptions, 'precision' | 'rounding' | 'sign'> {
  locale?: string;
}

/** Formats numbers in the app's language, with trailing zeros. */
export const NumberFormatter = {
  format: (value: Numeric, { locale, ...options }: NumberFormatOptions = {}): string =>
    formatNumber(value, locale ?? getTradeDependencyInstance().getLocale(), { ...options, pad: true }),
};

/**
 * Converts a price or limit for a request: plain digits without exponent. Missing values stay missing. Invalid texts are returned
 * unchanged, so that the server rejects them. `SafeDecimal` would turn them into 0, a valid price.
 */
export const FormatNumStr = <Value extends Numeric | null | undefined>(
  value: Value,
): string | Extract<Value, null | undefined> => {
  if (value === null || value === undefined) return value as Extract<Value, null | undefined>;
  const text = String(value);
  return text.trim() === '' || Number.isNaN(Number(text)) ? text : new SafeDecimal(value).toFixed();
};
