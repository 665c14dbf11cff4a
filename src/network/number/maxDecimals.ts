import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Decimals of prices and quantities if those of the pair are unknown. */
export const maxDecimals = 8;

/** Maximum number of decimals for displaying a value. Very small ones get more than usual, so that they keep four digits. */
export const maxDecimalsOf = (value: Numeric): number => {
  const size = new SafeDecimal(value);
  return size.isZero() || !size.isFinite() ? maxDecimals : Math.max(maxDecimals, 3 - size.e);
};
