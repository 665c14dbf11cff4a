import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const orLowest = (value: Numeric | undefined) => {
  const decimal = new SafeDecimal(value ?? Number.NaN);
  return decimal.isNaN() ? new SafeDecimal(-Infinity) : decimal;
};

/** Compares two numbers for sorting. Unknown ones are the lowest. */
export const compareNumbers = (a: Numeric | undefined, b: Numeric | undefined): number =>
  orLowest(a).comparedTo(orLowest(b));
