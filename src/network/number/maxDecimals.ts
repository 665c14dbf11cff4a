import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Used if the decimals of a pair are unknown. No price or quantity has more. */
export const maxDecimals = 8;

/** Maximum number of decimals of a single value. Keeps four digits of values that would otherwise be rounded to 0. */
export const maxDecimalsOf = (value: Numeric): number => {
  const size = new SafeDecimal(value);
  return size.isZero() || !size.isFinite() ? maxDecimals : Math.max(maxDecimals, 3 - size.e);
};
