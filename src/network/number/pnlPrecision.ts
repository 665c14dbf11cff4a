import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Number of decimals for small profits and fees: four after the leading zeros. Amounts from 1 on use `fallback`. */
export const getPnlPrecision = (value: Numeric, fallback: number): number => {
  const amount = new SafeDecimal(value).abs();
  const places = amount.decimalPlaces();
  if (!places || !amount.lessThan(1)) return fallback;
  return Math.min(places - amount.precision() + 4, 12);
};
