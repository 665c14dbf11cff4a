import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Removes rounding errors from a sum of fractions, such as 0.0000000000001 instead of 0. */
export const roundedSum = (value: Numeric): SafeDecimal =>
  new SafeDecimal(value)
    .toSignificantDigits(14, SafeDecimal.ROUND_HALF_UP)
    .toDecimalPlaces(10, SafeDecimal.ROUND_HALF_UP);
