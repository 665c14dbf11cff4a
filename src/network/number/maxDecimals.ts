import { type Numeric, SafeDecimal } from './SafeDecimal';

/** So many decimals, where nobody told how many a pair has, that no price or quantity is cut. */
export const maxDecimals = 8;

/** The same for one value: what is smaller than all of these decimals keeps its first four digits, instead of being 0. */
export const mostDecimalsOf = (value: Numeric): number => {
  const size = new SafeDecimal(value);
  return size.isZero() || !size.isFinite() ? maxDecimals : Math.max(maxDecimals, 3 - size.e);
};
