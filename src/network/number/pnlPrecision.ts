import { type Numeric, SafeDecimal } from './SafeDecimal';

/** Decimals for a small gain or fee: four behind its first zeros. Larger amounts keep the usual ones. */
export const getPnlPrecision = (value: Numeric, fallback: number): number => {
  const amount = new SafeDecimal(value).abs();
  const places = amount.decimalPlaces();
  if (!places || !amount.lessThan(1)) return fallback;
  return Math.min(places - amount.precision() + 4, 12);
};
