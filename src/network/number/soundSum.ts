import { type Numeric, SafeDecimal } from './SafeDecimal';

/** A sum of fractions keeps its last cent, and what reckoning leaves of nothing is nothing. */
export const soundSum = (value: Numeric): SafeDecimal =>
  new SafeDecimal(value)
    .toSignificantDigits(14, SafeDecimal.ROUND_HALF_UP)
    .toDecimalPlaces(10, SafeDecimal.ROUND_HALF_UP);
